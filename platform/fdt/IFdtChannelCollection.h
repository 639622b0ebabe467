// The channels of a DTM, as a list.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtChannel.h"

struct IFdtChannelCollection : IDispatch {
    static constexpr GUID iid = MakeGuid("E4F31A10-45BF-11D4-BBB3-0060080993FF");

    virtual HRESULT get_Count(int32_t* count) = 0;
    /// The index is a 32-bit integer that counts from 1.
    virtual HRESULT get_Item(VARIANT index, IFdtChannel** channel) = 0;

protected:
    ~IFdtChannelCollection() = default;
};
