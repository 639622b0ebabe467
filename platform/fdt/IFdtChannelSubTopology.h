// The devices behind a communication channel.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtChannelSubTopology : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1484-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT ScanRequest(BSTR invokeId, VARIANT_BOOL* result) = 0;
    virtual HRESULT ValidateAddChild(BSTR childSystemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT ValidateRemoveChild(BSTR childSystemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT OnAddChild(BSTR childSystemTag) = 0;
    virtual HRESULT OnRemoveChild(BSTR childSystemTag) = 0;

protected:
    ~IFdtChannelSubTopology() = default;
};
