#include "ui/pages/overview/GaugeScale.h"

#include "platform/text/Format.h"
#include "ui/pages/ScaleDivision.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double MostLabelledSteps = 7;
/// As a fraction of the scale: about one line of text.
constexpr double LeastLabelDistance = 0.08;
/// The device's numbers have no more.
constexpr int SignificantDigits = 7;

/// There is room for the six decimals of a measurement. Adding 0 turns a negative zero into a plain one.
std::u16string LabelOf(double value) { return FormatText(u"%.7g", {std::round(value * 1e6) / 1e6 + 0.0}); }
} // namespace

std::optional<double> GaugeScale::FractionOf(double value) const {
    const double fraction = (value - lowerEnd) / (upperEnd - lowerEnd);
    return std::isfinite(fraction) ? std::optional(fraction) : std::nullopt;
}

std::vector<ScaleMark> GaugeScale::Marks() const {
    std::vector<ScaleMark> marks{{0, LabelOf(lowerEnd)}, {1, LabelOf(upperEnd)}};
    const auto [least, greatest] = std::minmax(lowerEnd, upperEnd);
    const double span = greatest - least;
    // Between ends that differ only in their last digits there are no numbers to label.
    if (!FractionOf(upperEnd) || span < std::max(-least, greatest) * std::pow(10, 2 - SignificantDigits))
        return marks;

    const auto [labelledStep, marksPerStep] = DivideScale(span, MostLabelledSteps);
    const double step = labelledStep / marksPerStep;
    for (auto index = std::llround(least / step); index <= std::llround(greatest / step); ++index) {
        const double value = static_cast<double>(index) * step;
        const double fraction = FractionOf(value).value_or(0);
        const double toNearerEnd = std::min(fraction, 1 - fraction);
        if (toNearerEnd < LeastLabelDistance / 8)
            continue;
        const bool labelled = index % marksPerStep == 0 && toNearerEnd >= LeastLabelDistance;
        marks.push_back({fraction, labelled ? LabelOf(value) : u""});
    }
    return marks;
}
