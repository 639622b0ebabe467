// How a DTM fills its list of channels.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtChannel.h"

/// The class of the satellite library that offers it, together with IFdtChannelCollection.
constexpr CLSID CLSID_ChannelDictionary = MakeGuid("1F876E6A-6836-4A46-A725-71C7CC9E8772");

struct IChannelDictionary : IDispatch {
    static constexpr GUID iid = MakeGuid("230EF792-64B5-4769-8777-704D4C9E8265");

    virtual HRESULT Add(BSTR channelId, IFdtChannel* channel) = 0;

protected:
    ~IChannelDictionary() = default;
};
