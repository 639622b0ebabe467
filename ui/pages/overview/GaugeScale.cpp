#include "ui/pages/overview/GaugeScale.h"

#include "platform/text/Format.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double MostLabelledSteps = 7;
/// As a fraction of the scale: about one line of text.
constexpr double LeastLabelDistance = 0.08;
/// The device's numbers have no more.
constexpr int SignificantDigits = 7;

struct Division {
    double labelledStep;
    int marksPerStep;
};

/// Steps of 1, 2 or 5 times a power of ten.
Division Divide(double span) {
    const double least = span / MostLabelledSteps;
    const double decade = std::pow(10, std::floor(std::log10(least)));
    for (const Division division : {Division{1, 5}, Division{2, 4}, Division{5, 5}})
        if (division.labelledStep * decade >= least)
            return {division.labelledStep * decade, division.marksPerStep};
    return {10 * decade, 5};
}

/// Adding 0 turns a negative zero into a plain one.
std::u16string LabelOf(double value) { return FormatText(u"%.7g", {value + 0.0}); }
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

    const auto [labelledStep, marksPerStep] = Divide(span);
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
