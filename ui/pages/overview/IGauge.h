// A gauge, as the page that hosts it drives it.
#pragma once

#include "platform/windows/HostedComponent.h"

/// Takes any numbers. A pointer beyond the scale rests at its end, in a warning colour.
struct IGauge : IHostedComponent {
    virtual void SetScale(double lowerEnd, double upperEnd) = 0;
    virtual void SetPosition(double value) = 0;
};
