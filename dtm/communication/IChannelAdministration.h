// Where the DTM's channel objects come from and where the frame finds them.
#pragma once

#include "dtm/communication/ChannelSetup.h"
#include "platform/com/ComPtr.h"
#include "platform/fdt/IChannelConfiguration.h"
#include "platform/fdt/IFdtChannelCollection.h"

#include <string_view>

/// Implemented by the DTM base, which owns the channels. For the frame's thread.
class IChannelAdministration {
public:
    virtual ~IChannelAdministration() = default;

    /// A new CChannel of this DTM. The frame does not see it before AddChannel.
    virtual ComPtr<IChannelConfiguration> CreateChannel(const ChannelSetup& setup) = 0;
    /// Sets the id on the channel and shows it in the frame's list of channels.
    virtual void AddChannel(std::u16string_view id, const ComPtr<IChannelConfiguration>& channel) = 0;
    /// The frame's list of channels; empty when there is none.
    virtual ComPtr<IFdtChannelCollection> GetChannelDictionary() = 0;
};
