// How the DTM tells a user interface what has changed.
#pragma once

#include "platform/com/Dispatch.h"

struct IUpdateUI : IDispatch {
    static constexpr GUID iid = MakeGuid("B8464836-297A-4AD8-9862-E5A5B78FBB18");

    /// The kind is a NotificationKind and determines the meaning of the text, a VT_BSTR. The DTM ignores the
    /// result.
    virtual HRESULT Notify(int32_t kind, VARIANT text) = 0;

protected:
    ~IUpdateUI() = default;
};
