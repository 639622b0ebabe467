#include "ui/online/pages/trend/TrendPlot.h"

#include "ui/online/pages/trend/chart/ChartScale.h"
#include "ui/online/pages/trend/chart/ChartTime.h"
#include "ui/online/pages/trend/chart/LineChart.h"

#include <algorithm>
#include <vector>

namespace {
constexpr COLORREF ChannelColors[] = {RGB(0, 130, 190), RGB(168, 47, 30)};
/// A ten-thousandth of a day.
constexpr double LeastVisibleSeconds = 8.64;
constexpr ptrdiff_t PointsInView = 10;
constexpr float FullScaleCurrent = 20;
} // namespace

CTrendPlot::CTrendPlot(std::shared_ptr<IChart> chart)
    : m_chart(chart ? std::move(chart) : std::static_pointer_cast<IChart>(CreateLineChart(nullptr))) {}

void CTrendPlot::ConfigureChart(GraphSelection shown) {
    m_shown = shown;
    m_greatestCurrent = 0;
    std::vector<ChannelStyle> channels;
    if (shown.showPV)
        channels.push_back({std::u16string(PVName), ChannelColors[channels.size()]});
    if (shown.showMA)
        channels.push_back({std::u16string(MAName), ChannelColors[channels.size()]});
    m_chart->SetChannels(channels);
    m_chart->SetTimeAxis({ChartTime::Now(), LeastVisibleSeconds});
}

void CTrendPlot::SetPVUnit(std::u16string_view unit) {
    if (m_shown.showPV)
        m_chart->SetTitle(LeftAxis, std::u16string(PVName).append(u" (").append(unit).append(u")"));
}

void CTrendPlot::ApplyAxes(const AxisRanges& ranges, float mA) {
    // Until the current has been read it is 0.
    ScaleAxes(ranges, m_shown.Both() && mA == 0 ? FullScaleCurrent : mA);
}

void CTrendPlot::Plot(const AxisRanges& ranges, GraphValues values, double time, double longestStep) {
    if (!m_shown.Any())
        return;
    m_greatestCurrent = std::max(m_greatestCurrent, values.mA);
    ScaleAxes(ranges, values.mA);
    const auto earlier = m_chart->Points(LeftAxis);
    const bool startsCurve = !earlier.empty() && time - earlier.back().time > longestStep;
    m_chart->AddPoint(LeftAxis, {time, m_shown.showPV ? values.pv : values.mA, startsCurve});
    if (m_shown.Both())
        m_chart->AddPoint(RightAxis, {time, values.mA, startsCurve});
    ShowPointsBefore(std::ssize(m_chart->Points(LeftAxis)));
}

void CTrendPlot::Clear() {
    m_chart->ClearPoints();
    m_greatestCurrent = 0;
}

void CTrendPlot::ScaleAxes(const AxisRanges& ranges, float mA) {
    if (m_shown.Any())
        ScaleAxis(LeftAxis, ranges.left, mA);
    if (m_shown.Both())
        ScaleAxis(RightAxis, ranges.right, mA);
}

void CTrendPlot::ScaleAxis(Axis axis, const std::optional<FixedRange>& range, float mA) {
    ChartAxis scale = m_chart->ValueAxis(axis);
    if (range) {
        scale = {.start = range->from, .length = double{range->to} - range->from, .automatic = false};
    } else if (axis == RightAxis || !m_shown.showPV) {
        const double greatest = std::max(mA, m_greatestCurrent);
        scale = {.start = 0, .length = greatest + greatest / 10};
    } else if (!scale.automatic) {
        scale.automatic = true;
        for (const ChartPoint& point : m_chart->Points(axis))
            scale = WidenedFor(scale, point.value);
    }
    m_chart->SetValueAxis(axis, scale);
}

void CTrendPlot::ScrollTimeAxis(Direction direction) {
    if (m_shown.Any() && !m_chart->Points(LeftAxis).empty())
        ShowPointsBefore(m_timeViewIndex + direction);
}

void CTrendPlot::ShowPointsBefore(ptrdiff_t index) {
    const auto points = m_chart->Points(LeftAxis);
    m_timeViewIndex = std::min(std::max(index, PointsInView), std::ssize(points));
    const double first = points[std::max(m_timeViewIndex, PointsInView) - PointsInView].time;
    const double last = points[m_timeViewIndex - 1].time;
    m_chart->SetTimeAxis({first, std::max(LeastVisibleSeconds, last - first)});
}

void CTrendPlot::ScrollValueAxis(Axis axis, Direction direction) {
    if (axis >= m_chart->ChannelCount())
        return;
    ChartAxis scale = m_chart->ValueAxis(axis);
    scale.start += static_cast<int>(direction) * scale.length / 5;
    m_chart->SetValueAxis(axis, scale);
}
