#include "ui/pages/ScaleDivision.h"

#include <cmath>
#include <initializer_list>

ScaleDivision DivideScale(double span, double mostSteps) {
    const double least = span / mostSteps;
    const double decade = std::pow(10, std::floor(std::log10(least)));
    for (const ScaleDivision division : {ScaleDivision{1, 5}, ScaleDivision{2, 4}, ScaleDivision{5, 5}})
        if (division.labelledStep * decade >= least)
            return {division.labelledStep * decade, division.marksPerStep};
    return {10 * decade, 5};
}
