// Round steps for the scales of gauges and charts.
#pragma once

struct ScaleDivision {
    /// 1, 2 or 5 times a power of ten.
    double labelledStep;
    int marksPerStep;
};

/// The finest division that covers the span, a finite number above 0, in no more than so many steps.
ScaleDivision DivideScale(double span, double mostSteps);
