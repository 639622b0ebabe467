// What the frame answers to a request that it may refuse.
#pragma once

#include "platform/com/Types.h"

struct FrameAnswer {
    HRESULT result = E_FAIL;
    VARIANT_BOOL accepted = VARIANT_FALSE;

    bool IsGranted() const { return SUCCEEDED(result) && accepted == VARIANT_TRUE; }
};
