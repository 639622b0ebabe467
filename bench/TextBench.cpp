/*
 * Times small helpers for texts and errors one at a time: converting and formatting numbers,
 * looking up a language text, a log call and an exception that is passed on. The benchmarks share
 * no state of their own, and each hands its result to DoNotOptimize, which keeps the compiler from
 * dropping the call.
 */
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/DefaultLogger.h"
#include "dtm/base/LanguageSupportImpl.h"
#include "platform/text/Format.h"

#include <benchmark/benchmark.h>

namespace {
void WriteNumber(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(CConversions::double_to_string(1234.5678));
}
BENCHMARK(WriteNumber);

void ReadNumber(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(CConversions::to_double(u"1234.5678"));
}
BENCHMARK(ReadNumber);

void FormatValue(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(FormatText(u"%.4f", {1234.5678}));
}
BENCHMARK(FormatValue);

void FindLanguageText(benchmark::State& state) {
    CLanguageSupportImpl language;
    std::u16string file = u"<T><languages><language lcid='1033' code='en'/></languages>";
    // The keys run from parameter_0_help to parameter_1999_help, so the one looked up below exists
    // among 2000 entries.
    for (int i = 0; i < 2000; ++i)
        file += FormatText(u"<t key='parameter_%d_help'><locale code='en'>Text %d</locale></t>", {i, i});
    language.SetLanguageFromString(file + u"</T>", u"1033", OldTexts::Drop);
    for (auto _ : state)
        benchmark::DoNotOptimize(language.GetText(u"parameter_1234_help"));
}
BENCHMARK(FindLanguageText);

void LogWhatIsOff(benchmark::State& state) {
    CDefaultLogger logger;
    for (auto _ : state)
        benchmark::DoNotOptimize(logger.Log(LOG_LEVEL_TRACE, u"text", u"a", u"b", u"c"));
}
BENCHMARK(LogWhatIsOff);

void PassAnErrorOn(benchmark::State& state) {
    // A round covers the throw, the way through PassOnErrors and the capture in KeepError, which
    // returns the error as a value so that the loop can go on.
    for (auto _ : state)
        benchmark::DoNotOptimize(
            KeepError([] { PassOnErrors([] { throw CBaseException(ErrorCode::Busy); }); }));
}
BENCHMARK(PassAnErrorOn);
} // namespace
