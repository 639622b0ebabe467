// A chart of values over time, as the page that hosts it drives it.
#pragma once

#include "platform/windows/HostedComponent.h"
#include "platform/windows/drawing/Color.h"

#include <span>
#include <string>

struct ChartPoint {
    /// See ChartTime.h.
    double time = 0;
    double value = 0;
    /// No line leads to it from the point before.
    bool startsCurve = false;

    bool operator==(const ChartPoint&) const = default;
};

/// The visible part of an axis. The length may be 0; a negative one turns a value axis upside down.
struct ChartAxis {
    double start = 0;
    double length = 100;
    /// A value axis then widens for a new point that lies outside it; one whose range was never changed
    /// closes in on its first point. The time axis stays as it is set.
    bool automatic = true;

    double End() const { return start + length; }
    /// 0 at the start, 1 at the end.
    double FractionOf(double value) const { return (value - start) / length; }
    bool operator==(const ChartAxis&) const = default;
};

struct ChannelStyle {
    std::u16string title;
    COLORREF color = 0;
};

/// Up to two channels, each with a value axis of its own: the first on the left, the second on the right.
/// Numbers must be finite. A channel that does not exist throws std::out_of_range.
struct IChart : IHostedComponent {
    /// Replaces all channels, with their points and their axes.
    virtual void SetChannels(std::span<const ChannelStyle> channels) = 0;
    virtual size_t ChannelCount() const = 0;
    virtual void SetTitle(size_t channel, std::u16string_view title) = 0;

    /// Points come in the order of their times. The chart keeps them all.
    virtual void AddPoint(size_t channel, ChartPoint point) = 0;
    /// Valid until the chart is changed.
    virtual std::span<const ChartPoint> Points(size_t channel) const = 0;
    virtual void ClearPoints() = 0;

    virtual ChartAxis ValueAxis(size_t channel) const = 0;
    virtual void SetValueAxis(size_t channel, const ChartAxis& axis) = 0;
    virtual ChartAxis TimeAxis() const = 0;
    virtual void SetTimeAxis(const ChartAxis& axis) = 0;
};
