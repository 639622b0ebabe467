// What the creator of a channel object decides.
#pragma once

#include "platform/fdt/IChannelConfiguration.h"

#include <cstdint>

class IChannelCommunicationHandler;
class IChannelTopologyHandler;

/// The handlers are optional. They live as long as the channel's owner.
struct ChannelSetup {
    /// A combination of ChannelCapability; it decides which interfaces the frame finds.
    uint32_t capabilities = CommunicationChannel;
    IChannelCommunicationHandler* communicationHandler = nullptr;
    IChannelTopologyHandler* topologyHandler = nullptr;
    /// The creator's own number for the channel; the communication handler gets it with every call.
    int32_t index = 0;
};
