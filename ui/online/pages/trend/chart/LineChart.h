// A chart that draws each channel as a line.
#pragma once

#include "ui/online/pages/trend/chart/IChart.h"

/// A ComponentFactory; the component is an IChart. Without a site it keeps its points but paints nothing.
std::shared_ptr<IHostedComponent> CreateLineChart(HWND site);
