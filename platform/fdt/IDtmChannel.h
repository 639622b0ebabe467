// The channels of a DTM.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtChannelCollection.h"

struct IDtmChannel : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1489-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetChannels(IFdtChannelCollection** channels) = 0;

protected:
    ~IDtmChannel() = default;
};
