// The channels of one DTM.
#pragma once

#include "platform/com/Object.h"
#include "platform/fdt/IChannelDictionary.h"
#include "platform/fdt/IFdtChannel.h"
#include "platform/fdt/IFdtChannelCollection.h"

#include <string>
#include <vector>

/// The DTM fills it, the frame reads it; both on the frame's thread. It holds a reference on each channel and
/// lists them in the order in which they were added. A second channel with the same id and an index that
/// names no channel answer E_INVALIDARG.
class CChannelDictionary final : public ComObject<IFdtChannelCollection, IChannelDictionary> {
public:
    HRESULT Add(BSTR channelId, IFdtChannel* channel) override;
    HRESULT get_Count(int32_t* count) override;
    HRESULT get_Item(VARIANT index, IFdtChannel** channel) override;

private:
    struct Entry {
        std::u16string id;
        ComPtr<IFdtChannel> channel;
    };

    std::vector<Entry> m_entries;
};
