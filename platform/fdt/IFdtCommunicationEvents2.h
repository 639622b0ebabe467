// The connect answer of a channel of FDT 1.2.1.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtCommunicationEvents2 : IDispatch {
    static constexpr GUID iid = MakeGuid("7A3F5C1E-2B94-4D60-8E17-C5D90B6A42F3");

    /// The first document names the FDT version of the channel's DTM.
    virtual HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) = 0;

protected:
    ~IFdtCommunicationEvents2() = default;
};
