// An upright bar with a pointer on its left and a scale on its right.
#pragma once

#include "ui/pages/overview/IGauge.h"

/// A ComponentFactory; the component is an IGauge.
std::shared_ptr<IHostedComponent> CreateLinearGauge(HWND site);
