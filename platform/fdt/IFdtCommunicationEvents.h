// The answers of a communication channel.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtCommunicationEvents : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1485-387B-11D4-86E1-00E0987270B9");

    /// The channel has ended the connection by itself.
    virtual HRESULT OnAbort(BSTR communicationReference) = 0;
    virtual HRESULT OnConnectResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) = 0;

protected:
    ~IFdtCommunicationEvents() = default;
};
