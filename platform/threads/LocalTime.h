// The local date and time.
#pragma once

#include "platform/com/Types.h"

struct SYSTEMTIME {
    WORD wYear = 0;
    WORD wMonth = 0;
    WORD wDayOfWeek = 0;
    WORD wDay = 0;
    WORD wHour = 0;
    WORD wMinute = 0;
    WORD wSecond = 0;
    WORD wMilliseconds = 0;
};

/// For display only. Waits and timers use Now() of Clock.h.
SYSTEMTIME GetLocalTime();
