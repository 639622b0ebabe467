// The online control with a connected transmitter, painting included, on a screen without a display.
#include "bench/Plant.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/text/Utf.h"
#include "tests/support/ui/ControlDriver.h"
#include "tests/support/windows/TestDesktop.h"

namespace {

/// Time is held, so that only the work counts.
struct OnlineWorkplace : ReadPlant {
    explicit OnlineWorkplace(benchmark::State& state)
        : ReadPlant(state) {
        frame.Connect();
    }
    ~OnlineWorkplace() override {
        control.Close();
        frame.Disconnect();
    }

    TestClock clock;
    TestDesktop desktop;
    ControlDriver control{OnlineView, frame, desktop.Window(), {}, [this](DWORD time) { clock.Turn(time); }};
};

/// From the creation of the control to its filled overview, with all the reading of the transmitter.
void OpenOnlineControl(benchmark::State& state) {
    OnlineWorkplace workplace(state);
    for (auto _ : state) {
        workplace.control.Open();
        state.PauseTiming();
        workplace.control.Close();
        workplace.frame.Disconnect();
        workplace.frame.Connect();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenOnlineControl)->UseRealTime()->Unit(benchmark::kMillisecond);

/// The exchange is the one that brings the most news: the loop current and the four variables. Every page
/// hears of each.
void NotificationsOfOneExchange(benchmark::State& state) {
    OnlineWorkplace workplace(state);
    ControlDriver& control = workplace.control;
    control.Open();
    if (state.range(0) != 0) {
        control.GoTo(u"Trending");
        control.Click(u"Start Recording");
    }
    control.GoTo(u"Process Variables");

    const auto access = workplace.frame.Dtm().As<IParameterAccess>();
    const Bstr parameter(FromUtf8(std::to_string(Transmitter::secondary_value)));
    for (auto _ : state) {
        VARIANT_BOOL accepted = VARIANT_FALSE;
        access->ManageEditSession(OnlineView, static_cast<int32_t>(EditSessionAction::ReadParameter),
                                  parameter.Get(), &accepted);
        workplace.clock.Turn(20);
        User::Settle();
    }
}
BENCHMARK(NotificationsOfOneExchange)
    ->ArgName("recording")
    ->DenseRange(0, 1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
