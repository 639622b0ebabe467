// How long a host application waits for a device model.
#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "dtm/base/LanguageSupport.h"
#include "frame/simulation/SimulatedTransmitter.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SimulatedHartAccess.h"

#include <benchmark/benchmark.h>

namespace {

void Start() {
    Simulation::SimulatedTransmitter transmitter;
    Simulation::HartLine line(transmitter);
    SimulatedHartAccess access(line);
    RecordingDTMBase base;
    CVatnorDeviceModel model;
    model.Initialize(base, access, UIServiceVariant::MenuBuilder, nullptr, {}, {});
}

/// With the texts of the language, which a process reads once.
void StartFirstDeviceModel(benchmark::State& state) {
    for (auto _ : state) {
        GetLanguageSupport().SetLanguageFromFile(u".\\dtm\\XML\\Language.xml", u"1033", OldTexts::Drop);
        Start();
    }
}
BENCHMARK(StartFirstDeviceModel)->Iterations(1)->Unit(benchmark::kMillisecond);

void StartFurtherDeviceModel(benchmark::State& state) {
    for (auto _ : state)
        Start();
}
BENCHMARK(StartFurtherDeviceModel)->Unit(benchmark::kMillisecond);

} // namespace
