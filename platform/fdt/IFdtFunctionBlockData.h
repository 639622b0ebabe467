// The fail-safe data of a communication channel.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtFunctionBlockData : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1475-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT WriteFailSafeData(BSTR document, VARIANT_BOOL* result) = 0;
    virtual HRESULT ReadFailSafeData(BSTR systemTag, BSTR* document) = 0;

protected:
    ~IFdtFunctionBlockData() = default;
};
