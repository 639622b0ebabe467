// The trend's chart after a day of recording both values once a second.
#include "platform/threads/Clock.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "ui/online/pages/trend/TrendPlot.h"
#include "ui/online/pages/trend/chart/ChartTime.h"
#include "ui/online/pages/trend/chart/LineChart.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <cmath>

namespace {

constexpr int SecondsOfADay = 24 * 60 * 60;

double BytesInUse() {
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd);
}

/// A slow swing with noise on it, so that each column of pixels has a line to draw.
void RecordADay(CTrendPlot& plot) {
    TestClock clock;
    for (int second = 0; second < SecondsOfADay; ++second) {
        clock.Turn(1000);
        const auto pv = static_cast<float>(240 + 80 * std::sin(second / 5000.0) + 10 * std::sin(second));
        plot.Plot({.left = {}, .right = FixedRange{4, 20}}, {pv, 4 + pv / 25}, ChartTime::Now());
    }
}

enum class InView : bool { LatestPoints, WholeDay };

void DrawTrendOfADay(benchmark::State& state, InView inView) {
    const TestDesktop desktop;
    const HWND site = CreateWindowEx(desktop.Window(), {.rect = MakeRect(0, 0, 630, 255)});
    const auto chart = std::static_pointer_cast<IChart>(CreateLineChart(site));
    CTrendPlot plot(chart);
    plot.ConfigureChart({});
    User::Settle();
    ShowWindow(site, SW_HIDE); // as while the user is on another page

    const double bytesBefore = BytesInUse();
    RecordADay(plot);
    state.counters["bytes per point"] = (BytesInUse() - bytesBefore) / (2 * SecondsOfADay);

    if (inView == InView::WholeDay)
        chart->SetTimeAxis({chart->Points(0).front().time, SecondsOfADay});
    ShowWindow(site, SW_SHOW);
    User::Settle();
    for (auto _ : state)
        UpdateWindow(site);
}
BENCHMARK_CAPTURE(DrawTrendOfADay, LatestPoints, InView::LatestPoints)
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTrendOfADay, WholeDay, InView::WholeDay)
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond);

} // namespace
