// The chart's time scale: seconds on the steady clock, so that points stay in order when the computer's clock
// is set back. Only labels show the local time.
#pragma once

#include <string>

namespace ChartTime {

double Now();
/// Added to a time of the chart, it gives the seconds since a local midnight.
double LocalOffset();
/// "14:05:33", for any number of seconds before or after a midnight.
std::u16string TimeOfDayText(double seconds);

} // namespace ChartTime
