// Paints a chart: grid, axes with their titles and ticks, and a line for each channel.
#pragma once

#include "platform/windows/drawing/DeviceContext.h"
#include "ui/online/pages/trend/chart/ChartTime.h"
#include "ui/online/pages/trend/chart/IChart.h"

#include <vector>

struct ChartChannel {
    ChannelStyle style;
    ChartAxis axis;
    std::vector<ChartPoint> points;
};

/// What is drawn does not grow with the number of points: at most two corners for each column of pixels.
void PaintChart(CDeviceContext& context, const RECT& client, std::span<const ChartChannel> channels,
                const ChartAxis& time, std::span<const ChartTime::LocalTime> localTimes);
