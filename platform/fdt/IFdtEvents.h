// What the frame tells a DTM about other users of its data.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtEvents : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1478-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT OnChildParameterChanged(BSTR systemTag) = 0;
    virtual HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) = 0;
    virtual HRESULT OnLockDataSet(BSTR systemTag, BSTR userName) = 0;
    virtual HRESULT OnUnlockDataSet(BSTR systemTag, BSTR userName, VARIANT_BOOL* result) = 0;

protected:
    ~IFdtEvents() = default;
};
