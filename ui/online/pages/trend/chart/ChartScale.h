// The arithmetic behind the chart's picture: ranges, ticks, and the points that are worth drawing.
#pragma once

#include "ui/online/pages/trend/chart/ChartTime.h"
#include "ui/online/pages/trend/chart/IChart.h"

#include <vector>

struct Tick {
    /// 0 at the start of the axis, 1 at its end.
    double fraction = 0;
    std::u16string label;
};

/// The axis itself, unless its ends are too close to tell apart: then a small range around them.
ChartAxis Drawable(const ChartAxis& axis);
/// A range with round ends that holds the value with some room to spare.
ChartAxis AxisAround(double value);
/// The axis itself when it holds the value. Otherwise the nearer end moves to a round number beyond it.
ChartAxis WidenedFor(const ChartAxis& axis, double value);

/// Round numbers on a drawable axis, with as many digits as tell them apart.
std::vector<Tick> ValueTicks(const ChartAxis& axis, int mostSteps);
/// Round times of day, at least a second apart.
std::vector<Tick> TimeTicks(const ChartAxis& axis, std::span<const ChartTime::LocalTime> localTimes,
                            int mostSteps);

/// The points that lie on the time axis.
std::span<const ChartPoint> VisiblePoints(std::span<const ChartPoint> points, const ChartAxis& time);
/// Those that one line joins, for each of the lines.
std::vector<std::span<const ChartPoint>> JoinedPoints(std::span<const ChartPoint> points);
/// The corners of the line through the points, cut off at the ends of the time axis. Of the points that share
/// a column only the lowest and the highest are kept, so that no spike is lost.
std::vector<ChartPoint> CurveOf(std::span<const ChartPoint> points, const ChartAxis& time, int columns);
