/*
 * Reads the real-time clock once and splits it into local calendar fields.
 */
#include "platform/threads/LocalTime.h"

#include <ctime>

SYSTEMTIME GetLocalTime() {
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    tm local{};
    localtime_r(&now.tv_sec, &local);
    const auto word = [](long value) { return static_cast<WORD>(value); };
    // tm counts years from 1900 and months from 0: 124 and 2 become 2024 and 3.
    return {.wYear = word(local.tm_year + 1900),
            .wMonth = word(local.tm_mon + 1),
            .wDayOfWeek = word(local.tm_wday),
            .wDay = word(local.tm_mday),
            .wHour = word(local.tm_hour),
            .wMinute = word(local.tm_min),
            .wSecond = word(local.tm_sec),
            .wMilliseconds = word(now.tv_nsec / 1'000'000)};
}
