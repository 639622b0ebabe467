// What a user interface is told.
#pragma once

#include "platform/com/Types.h"

#include <string>

struct Notification {
    /// The control, by its cookie in the global interface table.
    DWORD control = 0;
    /// Says how to read the text.
    int32_t kind = 0;
    std::u16string text;
};
