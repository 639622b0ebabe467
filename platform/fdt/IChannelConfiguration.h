// How the DTM fills one of its channel objects.
#pragma once

#include "platform/com/Dispatch.h"

struct IChannelConfiguration : IDispatch {
    static constexpr GUID iid = MakeGuid("1FDCA682-BC31-4637-8A27-A7A143D008E4");

    /// Stores the id once; another id afterwards is ignored.
    virtual HRESULT SetChannelId(BSTR id) = 0;
    virtual HRESULT AddSupportedProtocol(BSTR protocolId, BSTR name) = 0;
    /// Needs the channel id first.
    virtual HRESULT SetParameterXML(BSTR document) = 0;

protected:
    ~IChannelConfiguration() = default;
};
