// The printable description of a DTM function.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmDocumentation : IDispatch {
    static constexpr GUID iid = MakeGuid("036D147C-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetDocumentation(BSTR functionCall, BSTR* documentation) = 0;

protected:
    ~IDtmDocumentation() = default;
};
