// A communication channel that leads to devices.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtCommunicationEvents.h"

/// A request that is accepted is answered through the sink of the connection, under its invoke id.
struct IFdtCommunication : IDispatch {
    static constexpr GUID iid = MakeGuid("039ECFC4-9CA8-44E6-944D-B37F288A34D8");

    virtual HRESULT Abort(BSTR request) = 0;
    virtual HRESULT ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId,
                                   BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT GetSupportedProtocols(BSTR* protocols) = 0;
    virtual HRESULT SequenceBegin(BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT SequenceStart(BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT SequenceEnd(BSTR request, VARIANT_BOOL* result) = 0;

protected:
    ~IFdtCommunication() = default;
};
