#include "ui/online/pages/trend/chart/ChartScale.h"

#include "platform/text/Format.h"
#include "ui/pages/ScaleDivision.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

/// The device's numbers have seven digits; a shorter axis would show nothing but their rounding.
constexpr double LeastRelativeLength = 1e-6;
/// Automatic ranges end on a multiple of about this fraction of their length.
constexpr double RoundingSteps = 10;

constexpr double Minute = 60;
constexpr double Hour = 60 * Minute;
constexpr double Day = 24 * Hour;
constexpr double TimeSteps[] = {1,      2,          5,          10,          15,          30,
                                Minute, 2 * Minute, 5 * Minute, 10 * Minute, 15 * Minute, 30 * Minute,
                                Hour,   2 * Hour,   3 * Hour,   6 * Hour,    12 * Hour,   Day};

double MagnitudeOf(const ChartAxis& axis) { return std::max(std::abs(axis.start), std::abs(axis.End())); }

int ExponentOf(double value) { return static_cast<int>(std::floor(std::log10(value) + 1e-9)); }

template <class Label>
std::vector<Tick> TicksEvery(double step, const ChartAxis& axis, const Label& labelOf) {
    // An end that misses a multiple of the step only by rounding still gets its tick.
    constexpr double Slack = 1e-6;
    const auto first = std::llround(std::ceil(std::min(axis.start, axis.End()) / step - Slack));
    const auto last = std::llround(std::floor(std::max(axis.start, axis.End()) / step + Slack));
    std::vector<Tick> ticks;
    for (auto index = first; index <= last; ++index) {
        const double value = static_cast<double>(index) * step;
        ticks.push_back({std::clamp(axis.FractionOf(value), 0.0, 1.0), labelOf(value)});
    }
    return ticks;
}

ChartPoint Between(const ChartPoint& earlier, const ChartPoint& later, double time) {
    return {time, std::lerp(earlier.value, later.value, (time - earlier.time) / (later.time - earlier.time))};
}

} // namespace

ChartAxis Drawable(const ChartAxis& axis) {
    return std::abs(axis.length) > MagnitudeOf(axis) * LeastRelativeLength ? axis : AxisAround(axis.start);
}

ChartAxis AxisAround(double value) {
    const double room = value == 0 ? 1 : std::abs(value) / 20;
    const double step = DivideScale(2 * room, RoundingSteps).labelledStep;
    const double start = std::floor((value - room) / step) * step;
    return {start, std::ceil((value + room) / step) * step - start};
}

ChartAxis WidenedFor(const ChartAxis& axis, double value) {
    double least = std::min(axis.start, axis.End());
    double greatest = std::max(axis.start, axis.End());
    if (value >= least && value <= greatest)
        return axis;
    const double span = std::max(greatest, value) - std::min(least, value);
    const double step = DivideScale(span, RoundingSteps).labelledStep;
    if (value < least)
        least = (std::ceil(value / step) - 1) * step;
    else
        greatest = (std::floor(value / step) + 1) * step;
    return {least, greatest - least, axis.automatic};
}

std::vector<Tick> ValueTicks(const ChartAxis& axis, int mostSteps) {
    constexpr int MostPlainDigits = 7;
    const double step = DivideScale(std::abs(axis.length), mostSteps).labelledStep;
    const int firstDigit = ExponentOf(MagnitudeOf(axis));
    const int lastDigit = ExponentOf(step);
    const bool plain = firstDigit < MostPlainDigits && lastDigit > -MostPlainDigits;
    const std::u16string pattern = plain ? FormatText(u"%%.%df", {std::max(0, -lastDigit)})
                                         : FormatText(u"%%.%de", {std::max(0, firstDigit - lastDigit)});
    return TicksEvery(
        step, axis, [&](double value) { return value == 0 && !plain ? u"0" : FormatText(pattern, {value}); });
}

std::vector<Tick> TimeTicks(const ChartAxis& axis, std::span<const ChartTime::LocalTime> localTimes,
                            int mostSteps) {
    const double least = std::abs(axis.length) / mostSteps;
    const double* const found = std::ranges::lower_bound(TimeSteps, least);
    const double step = found == std::end(TimeSteps) ? std::ceil(least / Day) * Day : *found;

    std::vector<Tick> ticks;
    for (const auto& [since, offset] : localTimes) {
        double start = axis.FractionOf(since);
        std::erase_if(ticks, [start](const Tick& tick) { return tick.fraction >= start; });
        if (!ticks.empty()) // whose label needs its room
            start = std::max(start, ticks.back().fraction + 0.99 * step / axis.length);
        for (Tick& tick : TicksEvery(step, {axis.start + offset, axis.length}, ChartTime::TimeOfDayText))
            if (tick.fraction >= start)
                ticks.push_back(std::move(tick));
    }
    return ticks;
}

std::span<const ChartPoint> VisiblePoints(std::span<const ChartPoint> points, const ChartAxis& time) {
    // The newest point lies on the end of the axis, give or take the rounding of that sum.
    constexpr double Slack = 1e-6;
    const auto first = std::ranges::lower_bound(points, time.start, {}, &ChartPoint::time);
    return {first, std::ranges::upper_bound(first, points.end(), time.End() + Slack, {}, &ChartPoint::time)};
}

std::vector<std::span<const ChartPoint>> JoinedPoints(std::span<const ChartPoint> points) {
    std::vector<std::span<const ChartPoint>> curves;
    for (auto start = points.begin(); start != points.end();) {
        const auto end = std::find_if(start + 1, points.end(), std::mem_fn(&ChartPoint::startsCurve));
        curves.emplace_back(start, end);
        start = end;
    }
    return curves;
}

std::vector<ChartPoint> CurveOf(std::span<const ChartPoint> points, const ChartAxis& time, int columns) {
    const auto visible = VisiblePoints(points, time);
    const auto first = static_cast<size_t>(visible.data() - points.data());
    const size_t end = first + visible.size();
    const auto columnOf = [&](size_t index) {
        return static_cast<int>(time.FractionOf(points[index].time) * columns);
    };

    std::vector<ChartPoint> curve;
    if (first > 0 && first < points.size())
        curve.push_back(Between(points[first - 1], points[first], time.start));
    for (size_t index = first; index < end;) {
        size_t lowest = index;
        size_t highest = index;
        for (const int column = columnOf(index); index < end && columnOf(index) == column; ++index) {
            if (points[index].value < points[lowest].value)
                lowest = index;
            if (points[index].value > points[highest].value)
                highest = index;
        }
        curve.push_back(points[std::min(lowest, highest)]);
        if (lowest != highest)
            curve.push_back(points[std::max(lowest, highest)]);
    }
    if (end > 0 && end < points.size())
        curve.push_back(Between(points[end - 1], points[end], time.End()));
    return curve;
}
