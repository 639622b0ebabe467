#include "ui/online/pages/trend/chart/ChartPainter.h"

#include "ui/online/pages/trend/chart/ChartScale.h"

#include <algorithm>
#include <cmath>

namespace {

// In pixels.
constexpr LONG Gap = 4;
constexpr LONG TickLength = 4;
constexpr LONG LineHeight = 14;
constexpr LONG TitleHeight = 26;
constexpr LONG LeastValueStep = 22;
constexpr LONG LeastTimeStep = 62;
/// Holds half a time label, and keeps the plot from jumping with each digit of the value labels.
constexpr LONG LeastSideMargin = 44;
constexpr double MarkerRadius = 2.5;
constexpr LONG LeastMarkerDistance = 8;
constexpr double CurveWidth = 1.5;

constexpr COLORREF AxisColor = RGB(0x96, 0x96, 0x96);
constexpr COLORREF GridColor = RGB(0xE6, 0xE8, 0xEC);

enum class Side : bool { Left, Right };

/// A value axis as it is drawn.
struct Scale {
    ChartAxis axis;
    std::vector<Tick> ticks;
};

LONG MarginFor(const Scale& scale) {
    LONG margin = LeastSideMargin;
    for (const Tick& tick : scale.ticks)
        margin = std::max(margin, GetTextExtent(tick.label).cx + TickLength + 3 * Gap);
    return margin;
}

/// The fractions 0 and 1 lie on the lines of the plot's frame.
class CPlotPainter {
public:
    CPlotPainter(CDeviceContext& context, const RECT& client, const RECT& plot)
        : m_context(context)
        , m_client(client)
        , m_plot(plot) {}

    void PaintTimeAxis(const ChartAxis& time, std::span<const ChartTime::LocalTime> localTimes) const {
        const LONG top = m_plot.bottom + TickLength;
        for (const auto& [fraction, label] :
             TimeTicks(time, localTimes, std::max(1, m_plot.Width() / LeastTimeStep))) {
            const LONG column = Pixel(X(fraction));
            m_context.FillRect({column, m_plot.top, column + 1, m_plot.bottom}, GridColor);
            m_context.FillRect({column, m_plot.bottom, column + 1, top}, AxisColor);
            m_context.DrawText(label,
                               MakeRect(column - LeastTimeStep / 2, top + 1, LeastTimeStep, LineHeight), {},
                               GetSysColor(COLOR_WINDOWTEXT), DT_CENTER);
        }
    }

    /// Only the left axis has grid lines: two sets would not meet.
    void PaintValueAxis(Side side, const Scale& scale, const ChannelStyle& style) const {
        const bool left = side == Side::Left;
        const LONG tickLeft = left ? m_plot.left - TickLength : m_plot.right;
        const LONG labelLeft = left ? m_client.left : tickLeft + TickLength + Gap;
        const LONG labelRight = left ? tickLeft - Gap : m_client.right;
        for (const auto& [fraction, label] : scale.ticks) {
            const LONG row = Pixel(Y(fraction));
            if (left)
                m_context.FillRect({m_plot.left, row, m_plot.right, row + 1}, GridColor);
            m_context.FillRect(MakeRect(tickLeft, row, TickLength, 1), style.color);
            m_context.DrawText(label, {labelLeft, row - LineHeight / 2, labelRight, row + 1 + LineHeight / 2},
                               {}, style.color, (left ? DT_RIGHT : DT_LEFT) | DT_VCENTER);
        }
        m_context.DrawText(style.title, {m_client.left + 2 * Gap, Gap, m_client.right - 2 * Gap, m_plot.top},
                           {.lfWeight = FW_BOLD}, style.color, left ? DT_LEFT : DT_RIGHT);
    }

    void PaintOutline(const RECT& rect, COLORREF color) const {
        m_context.FillRect({rect.left, rect.top, rect.right, rect.top + 1}, color);
        m_context.FillRect({rect.left, rect.bottom - 1, rect.right, rect.bottom}, color);
        m_context.FillRect({rect.left, rect.top, rect.left + 1, rect.bottom}, color);
        m_context.FillRect({rect.right - 1, rect.top, rect.right, rect.bottom}, color);
    }

    void PaintCurve(const ChartChannel& channel, const ChartAxis& values, const ChartAxis& time) const {
        // Far enough outside to leave the slope of the visible part as it is.
        constexpr double Farthest = 1000;
        const auto place = [&](const ChartPoint& point) {
            return POINTF{X(time.FractionOf(point.time)),
                          Y(std::clamp(values.FractionOf(point.value), -Farthest, Farthest))};
        };
        const auto visible = VisiblePoints(channel.points, time);
        const bool hasMarkers = std::ssize(visible) * LeastMarkerDistance <= m_plot.Width();
        for (const auto points : JoinedPoints(channel.points)) {
            std::vector<POINTF> corners;
            for (const ChartPoint& point : CurveOf(points, time, m_plot.Width()))
                corners.push_back(place(point));
            m_context.DrawPolyline(corners, channel.style.color, hasMarkers ? CurveWidth : 1, m_plot);
        }
        if (!hasMarkers)
            return;
        for (const ChartPoint& point : visible)
            if (const POINTF middle = place(point);
                Pixel(middle.y) >= m_plot.top && Pixel(middle.y) < m_plot.bottom)
                m_context.FillCircle(middle, MarkerRadius, channel.style.color);
    }

private:
    static LONG Pixel(double coordinate) { return static_cast<LONG>(std::lround(coordinate)); }
    double X(double fraction) const { return m_plot.left + fraction * (m_plot.Width() - 1); }
    double Y(double fraction) const { return m_plot.bottom - 1 - fraction * (m_plot.Height() - 1); }

    CDeviceContext& m_context;
    RECT m_client;
    RECT m_plot;
};

} // namespace

void PaintChart(CDeviceContext& context, const RECT& client, std::span<const ChartChannel> channels,
                const ChartAxis& time, std::span<const ChartTime::LocalTime> localTimes) {
    context.FillRect(client, GetSysColor(COLOR_WINDOW));
    RECT plot{client.left, client.top + TitleHeight, client.right,
              client.bottom - TickLength - LineHeight - Gap};
    std::vector<Scale> scales;
    for (const ChartChannel& channel : channels) {
        const ChartAxis axis = Drawable(channel.axis);
        scales.push_back({axis, ValueTicks(axis, std::max(1, plot.Height() / LeastValueStep))});
    }
    plot.left += scales.empty() ? LeastSideMargin : MarginFor(scales[0]);
    plot.right -= scales.size() < 2 ? LeastSideMargin : MarginFor(scales[1]);
    if (plot.IsEmpty())
        return;

    const ChartAxis shownTime{time.start, time.length > 0 ? time.length : 1};
    const CPlotPainter painter(context, client, plot);
    painter.PaintTimeAxis(shownTime, localTimes);
    for (size_t index = 0; index < channels.size(); ++index)
        painter.PaintValueAxis(index == 0 ? Side::Left : Side::Right, scales[index], channels[index].style);
    painter.PaintOutline(plot, AxisColor);
    painter.PaintOutline(client, GetSysColor(COLOR_BTNSHADOW));
    for (size_t index = 0; index < channels.size(); ++index)
        painter.PaintCurve(channels[index], scales[index].axis, shownTime);
}
