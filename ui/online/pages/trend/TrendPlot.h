// Puts the graph values on the chart: which channel shows what, and how the axes scale and scroll.
#pragma once

#include "ui/online/pages/trend/GraphValues.h"
#include "ui/online/pages/trend/chart/IChart.h"

#include <cmath>
#include <optional>

struct FixedRange {
    float from = 0;
    float to = 100;
};

/// An axis without a range scales itself.
struct AxisRanges {
    std::optional<FixedRange> left;
    std::optional<FixedRange> right;
};

/// With both values shown, the PV has the left axis and the loop current the right one. A value that is shown
/// alone has the left axis.
class CTrendPlot {
public:
    /// Also the channel that is drawn against the axis.
    enum Axis : size_t { LeftAxis, RightAxis };
    enum Direction : int { Back = -1, Forward = 1, Down = -1, Up = 1 };

    /// Without a chart everything works, but nothing is seen.
    explicit CTrendPlot(std::shared_ptr<IChart> chart);

    /// The chart starts empty, with axes that scale themselves.
    void ConfigureChart(GraphSelection shown);
    void SetPVUnit(std::u16string_view unit);
    /// An axis of the loop current that scales itself starts at 0 and ends a tenth above the greatest of the
    /// present current and the plotted ones.
    void ApplyAxes(const AxisRanges& ranges, float mA);
    /// Scales the axes likewise, and adds a point for each value that is shown. The time axis shows the
    /// latest ten points. A point that comes later than so many seconds after the one before is not joined to
    /// it.
    void Plot(const AxisRanges& ranges, GraphValues values, double time, double longestStep = HUGE_VAL);
    void Clear();

    /// By one point. The next point that is plotted brings the axis back to the latest ones.
    void ScrollTimeAxis(Direction direction);
    /// By a fifth of its length.
    void ScrollValueAxis(Axis axis, Direction direction);

private:
    void ShowPointsBefore(ptrdiff_t index);
    void ScaleAxes(const AxisRanges& ranges, float mA);
    void ScaleAxis(Axis axis, const std::optional<FixedRange>& range, float mA);

    std::shared_ptr<IChart> m_chart;
    GraphSelection m_shown{false, false};
    /// Of the points in the chart.
    float m_greatestCurrent = 0;
    /// One past the newest point that the time axis shows.
    ptrdiff_t m_timeViewIndex = 0;
};
