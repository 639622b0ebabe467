// Who decides about the parameters of a channel object and the devices below it.
#pragma once

#include <string>
#include <string_view>

class CDTMProxy;
class CDtmDeviceList;

enum class ChildChange : bool { Remove, Add };

/// Called on the frame's thread. Proxies and device lists are valid during the call only. The channel logs
/// what a handler throws.
class IChannelTopologyHandler {
public:
    virtual ~IChannelTopologyHandler() = default;

    /// The parameter document for the protocol; "UNSUPPORTED" when there is none, and an empty text to let
    /// the channel answer itself.
    virtual std::u16string GetChannelParameters(std::u16string_view channelId,
                                                std::u16string_view protocolId) = 0;
    /// True accepts the document.
    virtual bool SetChannelParameters(std::u16string_view channelId, std::u16string_view protocolId,
                                      std::u16string_view document) = 0;

    virtual void OnChildChanged(std::u16string_view channelId, CDTMProxy& child, ChildChange change) = 0;
    /// True allows the change.
    virtual bool ValidateChild(std::u16string_view channelId, CDTMProxy& child, ChildChange change) = 0;
    /// Writes the addresses into the devices of the list.
    virtual void SetChildrenAddresses(std::u16string_view channelId, CDtmDeviceList& devices) = 0;
};
