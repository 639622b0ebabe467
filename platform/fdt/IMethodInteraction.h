// How the DTM's user interfaces run device methods.
#pragma once

#include "platform/com/Dispatch.h"

struct IMethodInteraction : IDispatch {
    static constexpr GUID iid = MakeGuid("71CBCEDA-2813-4B89-A42A-5C6A45A381AF");

    virtual HRESULT ExecuteMethod(BSTR argument, BSTR methodName, VARIANT_BOOL* result) = 0;
    /// The text is ignored.
    virtual HRESULT CancelMethod(BSTR text, VARIANT_BOOL* result) = 0;
    virtual HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL* result) = 0;

protected:
    ~IMethodInteraction() = default;
};
