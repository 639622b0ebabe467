// How the DTM tells a user interface what has changed.
#pragma once

#include "platform/com/Dispatch.h"

struct IUpdateUI : IDispatch {
    static constexpr GUID iid = MakeGuid("B8464836-297A-4AD8-9862-E5A5B78FBB18");

    /// The kind, a NotificationKind, says how to read the text, which is a VT_BSTR. The answer matters to
    /// nobody.
    virtual HRESULT Notify(int32_t kind, VARIANT text) = 0;

protected:
    ~IUpdateUI() = default;
};
