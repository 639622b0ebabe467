// The other DTMs in the frame's project.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtTopology : IDispatch {
    static constexpr GUID iid = MakeGuid("036D147A-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetChildNodes(BSTR systemTag, BSTR channelPath, BSTR* children) = 0;
    /// Each call is paired with one of ReleaseDtmForSystemTag.
    virtual HRESULT GetDtmForSystemTag(BSTR systemTag, IUnknown** dtm) = 0;
    virtual HRESULT ReleaseDtmForSystemTag(BSTR systemTag, VARIANT_BOOL* result) = 0;

protected:
    ~IFdtTopology() = default;
};
