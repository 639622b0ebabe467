// The chart's time scale: seconds on the steady clock, so that points stay in order when the computer's clock
// is set back. Only labels show the local time.
#pragma once

#include <cmath>
#include <string>
#include <vector>

namespace ChartTime {

double Now();
/// Added to a time of the chart, it gives the seconds since a local midnight.
double LocalOffset();

/// Such an offset, and the time of the chart from which on it holds.
struct LocalTime {
    double since = -HUGE_VAL;
    double offset = 0;
};
/// Adds a row if the local clock has been changed, by hand, by summer time or by a standby. So earlier points
/// keep the local time at which they came.
void FollowLocalClock(std::vector<LocalTime>& rows, double now);

/// "14:05:33", for any number of seconds before or after a midnight.
std::u16string TimeOfDayText(double seconds);

} // namespace ChartTime
