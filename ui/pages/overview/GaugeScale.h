// The scale of a gauge: where a value lies on it and where its marks are.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct ScaleMark {
    /// 0 at the lower end, 1 at the upper end.
    double fraction = 0;
    /// Empty for a small mark.
    std::u16string label;
};

/// The lower end may be the greater number.
struct GaugeScale {
    double lowerEnd = 0;
    double upperEnd = 100;

    /// Outside 0 to 1 for a value beyond the ends. None when the scale has no length or a number is not
    /// finite.
    std::optional<double> FractionOf(double value) const;
    /// Both ends, and round numbers between them that keep clear of their labels.
    std::vector<ScaleMark> Marks() const;

    bool operator==(const GaugeScale&) const = default;
};
