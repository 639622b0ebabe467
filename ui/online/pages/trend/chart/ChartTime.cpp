#include "ui/online/pages/trend/chart/ChartTime.h"

#include "platform/text/Format.h"
#include "platform/threads/Clock.h"
#include "platform/threads/LocalTime.h"

namespace {
constexpr double Day = 24 * 60 * 60;

double SecondsOf(Clock::time_point time) {
    return std::chrono::duration<double>(time.time_since_epoch()).count();
}
} // namespace

double ChartTime::Now() { return SecondsOf(::Now()); }

double ChartTime::LocalOffset() {
    const SYSTEMTIME local = GetLocalTime();
    const double sinceMidnight =
        (local.wHour * 60 + local.wMinute) * 60 + local.wSecond + local.wMilliseconds / 1000.0;
    // Against the real clock, which the local time follows: while the clock is held, labels move with it.
    return sinceMidnight - SecondsOf(Clock::now());
}

void ChartTime::FollowLocalClock(std::vector<LocalTime>& rows, double now) {
    constexpr double LeastChange = 0.5;
    const double offset = LocalOffset();
    // At midnight it falls by a day, which no label shows.
    if (rows.empty())
        rows.push_back({.offset = offset});
    else if (std::abs(std::remainder(offset - rows.back().offset, Day)) > LeastChange)
        rows.push_back({now, offset});
}

std::u16string ChartTime::TimeOfDayText(double seconds) {
    const double whole = std::floor(seconds);
    const auto sinceMidnight = static_cast<int>(whole - Day * std::floor(whole / Day));
    return FormatText(u"%02d:%02d:%02d", {sinceMidnight / 3600, sinceMidnight / 60 % 60, sinceMidnight % 60});
}
