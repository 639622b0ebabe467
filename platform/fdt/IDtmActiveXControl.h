// A user interface of the DTM as the frame opens and closes it.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IDtm.h"

/// Both methods report success in `result`.
struct IDtmActiveXControl : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1486-387B-11D4-86E1-00E0987270B9");

    /// The function call is the document that says what to open.
    virtual HRESULT Init(BSTR invokeId, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* result) = 0;
    /// Afterwards the control holds no reference to the DTM.
    virtual HRESULT PrepareToRelease(VARIANT_BOOL* result) = 0;

protected:
    ~IDtmActiveXControl() = default;
};
