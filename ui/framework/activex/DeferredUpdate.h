// A notification of the DTM that is kept for later.
#pragma once

#include "platform/com/Variant.h"
#include "platform/threads/Messages.h"

/// To the control's window, once for each notification that was kept.
constexpr UINT WM_DEFERRED_UPDATE = 0x901F;

struct CDeferredUpdate {
    int32_t kind;
    Variant value;
};
