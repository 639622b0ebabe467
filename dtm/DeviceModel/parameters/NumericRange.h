// Limits of a number.
#pragma once

#include <limits>

/// Both limits are inclusive. A limit that keeps its default is open.
struct CNumericRange {
    static constexpr double OpenMinimum = std::numeric_limits<double>::lowest();
    static constexpr double OpenMaximum = std::numeric_limits<double>::max();

    double minimum = OpenMinimum;
    double maximum = OpenMaximum;

    constexpr bool Contains(double value) const { return minimum <= value && value <= maximum; }
    friend bool operator==(const CNumericRange&, const CNumericRange&) = default;
};
