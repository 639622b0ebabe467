// The offline control as a user meets it, painting included, on a screen without a display.
#include "bench/Plant.h"
#include "tests/support/ui/ControlDriver.h"
#include "tests/support/windows/TestDesktop.h"

#include <algorithm>

namespace {

struct Workplace : ReadPlant {
    using ReadPlant::ReadPlant;
    ~Workplace() override { control.Close(); }

    TestDesktop desktop;
    ControlDriver control{OfflineView, frame, desktop.Window(), {}, [](DWORD) {}};
};

/// Each round includes the closing of the control before.
void OpenOfflineControl(benchmark::State& state) {
    Workplace workplace(state);
    for (auto _ : state) {
        workplace.control.Close();
        workplace.control.Open();
    }
}
BENCHMARK(OpenOfflineControl)->UseRealTime()->Unit(benchmark::kMillisecond);

/// Goes round all pages.
void ChangePage(benchmark::State& state) {
    Workplace workplace(state);
    workplace.control.Open();
    const CTreeViewCtrl tree(workplace.control.Find(WindowClass::TreeView));
    std::vector<HTREEITEM> pages;
    for (const std::u16string& label : workplace.control.PageLabels())
        pages.push_back(workplace.control.TreeItem(label));

    std::vector<std::chrono::duration<double, std::milli>> spent(pages.size());
    size_t changes = 0;
    for (auto _ : state) {
        const size_t page = ++changes % pages.size();
        const auto start = Now();
        tree.SelectItem(pages[page]);
        User::Settle();
        spent[page] += Now() - start;
    }
    const double rounds = static_cast<double>(changes) / static_cast<double>(pages.size());
    state.counters["slowest page, ms"] = std::ranges::max(spent).count() / rounds;
}
BENCHMARK(ChangePage)->Iterations(240)->UseRealTime()->Unit(benchmark::kMillisecond);

/// The time of a download is divided among its exchanges: nearly all of it goes into their notifications.
void DownloadWithOpenControl(benchmark::State& state) {
    Workplace workplace(state);
    const TestClock clock; // the transmitter's pauses take no time
    workplace.frame.Connect();
    workplace.control.Open();
    workplace.line.ResetTraffic();
    for (auto _ : state)
        if (!workplace.frame.Run(Host::Transfer::Download))
            state.SkipWithError("the download failed");
    state.counters["one exchange"] = {static_cast<double>(workplace.line.GetTraffic().exchanges),
                                      benchmark::Counter::kIsRate | benchmark::Counter::kInvert};
    workplace.frame.Disconnect();
}
BENCHMARK(DownloadWithOpenControl)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
