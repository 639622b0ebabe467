// How the DTM fills one of its channel objects.
#pragma once

#include "platform/com/Dispatch.h"

/// The bits of a channel's capabilities.
enum ChannelCapability : uint32_t {
    /// A way to further devices: topology and scan, and all that a module slot offers.
    CommunicationChannel = 1,
    /// Offers communication and fail-safe data.
    ModuleSlot = 2,
    /// Can be protected by a channel assignment, and carries the frame's own tag for it.
    ProcessValue = 4,
};

/// No method depends on the state of the DTM. A refusal is the HRESULT of one of the DTM's error codes; other
/// failures are only logged.
struct IChannelConfiguration : IDispatch {
    static constexpr GUID iid = MakeGuid("1FDCA682-BC31-4637-8A27-A7A143D008E4");

    /// Refused without a channel id, for a protected channel, and for a document that cannot be taken.
    virtual HRESULT SetParameterXML(BSTR document) = 0;
    /// Refused without a channel id.
    virtual HRESULT GetParameterXML(BSTR* document) = 0;
    virtual HRESULT IsChannelProtected(VARIANT_BOOL* isProtected) = 0;
    /// A combination of ChannelCapability.
    virtual HRESULT GetCapabilities(uint32_t* capabilities) = 0;
    virtual HRESULT GetChannelId(BSTR* id) = 0;
    /// Stores the id once; another id afterwards is ignored.
    virtual HRESULT SetChannelId(BSTR id) = 0;
    virtual HRESULT GetChannelTag(BSTR* tag) = 0;
    virtual HRESULT SetChannelTag(BSTR tag) = 0;
    /// Refused while no protocol has been added.
    virtual HRESULT GetSupportedProtocolsXML(BSTR* document) = 0;
    virtual HRESULT AddSupportedProtocol(BSTR protocolId, BSTR name) = 0;

protected:
    ~IChannelConfiguration() = default;
};
