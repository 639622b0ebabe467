// The private interface of a frame that has an explorer view.
#pragma once

#include "platform/com/Bstr.h"
#include "platform/com/Dispatch.h"

/// What the texts mean is between that frame and its view; a DTM only passes them on.
struct IExplorerContainer : IDispatch {
    static constexpr GUID iid = MakeGuid("2357691C-E69A-4E0A-A8AA-EB7F1D080CEF");

    virtual HRESULT OnExplorerEventA(BSTR first, BSTR second) = 0;
    virtual HRESULT OnExplorerEventB(BSTR first, BSTR second) = 0;
    virtual HRESULT OnExplorerEventC(BSTR first, BSTR second) = 0;

protected:
    ~IExplorerContainer() = default;
};
