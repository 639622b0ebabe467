// Where the DTM's channel objects come from and where the frame finds them.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IChannelConfiguration.h"

#include <cstdint>
#include <string_view>

/// Implemented by the DTM base, which owns the channels.
class IChannelAdministration {
public:
    virtual ~IChannelAdministration() = default;

    /// The flags decide what the channel offers the frame: AND 3 communication, AND 1 topology and scan.
    virtual ComPtr<IChannelConfiguration> CreateChannel(int32_t capabilities) = 0;
    /// Sets the id on the channel and shows it in the frame's list of channels.
    virtual void AddChannel(std::u16string_view id, const ComPtr<IChannelConfiguration>& channel) = 0;
};
