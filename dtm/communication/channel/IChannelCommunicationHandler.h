// Who does the communication that a channel object offers.
#pragma once

#include "platform/fdt/IFdtCommunicationEvents.h"

#include <cstdint>
#include <string_view>

/// Called on the frame's thread with the arguments of the FDT call and the index of the channel. True means
/// that the request is accepted. The channel logs what a handler throws.
class IChannelCommunicationHandler {
public:
    virtual ~IChannelCommunicationHandler() = default;

    virtual bool ConnectRequest(IFdtCommunicationEvents* sink, std::u16string_view invokeId,
                                std::u16string_view protocolId, std::u16string_view request,
                                int32_t channel) = 0;
    virtual bool DisconnectRequest(std::u16string_view invokeId, std::u16string_view request,
                                   int32_t channel) = 0;
    virtual bool TransactionRequest(std::u16string_view invokeId, std::u16string_view request,
                                    int32_t channel) = 0;
    /// The scan of FDT 1.2.
    virtual bool SubTopologyScanRequest(std::u16string_view invokeId, int32_t channel) = 0;
    /// The scan of FDT 1.2.1.
    virtual bool ScanRequest(std::u16string_view invokeId, std::u16string_view request, int32_t channel) = 0;
    virtual bool CancelAction(std::u16string_view invokeId, int32_t channel) = 0;
    virtual void Abort(std::u16string_view request, int32_t channel) = 0;
};
