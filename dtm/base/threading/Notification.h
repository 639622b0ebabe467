// A notification for one user interface.
#pragma once

#include "platform/com/Types.h"

#include <string>

struct Notification {
    /// The control, by its cookie in the global interface table.
    DWORD control = 0;
    /// A NotificationKind; it determines the meaning of the text.
    int32_t kind = 0;
    std::u16string text;
};
