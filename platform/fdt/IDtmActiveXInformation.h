// Which control is the user interface of a function.
#pragma once

#include "platform/com/Dispatch.h"

/// Both return a null string for a function without a user interface.
struct IDtmActiveXInformation : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1480-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetActiveXGuid(BSTR functionCall, BSTR* classId) = 0;
    virtual HRESULT GetActiveXProgId(BSTR functionCall, BSTR* progId) = 0;

protected:
    ~IDtmActiveXInformation() = default;
};
