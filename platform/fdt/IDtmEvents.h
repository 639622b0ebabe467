// What a DTM tells its frame.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmEvents : IDispatch {
    static constexpr GUID iid = MakeGuid("F15BA42E-BBF1-42ED-8009-7F664A002CFB");

    virtual HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) = 0;
    virtual HRESULT OnFunctionChanged(BSTR systemTag) = 0;
    virtual HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnApplicationClosed(BSTR invokeId) = 0;
    virtual HRESULT OnPreparedToRelease(BSTR systemTag) = 0;
    virtual HRESULT OnScanResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnErrorMessage(BSTR systemTag, BSTR message) = 0;
    virtual HRESULT OnOnlineStateChanged(BSTR systemTag, VARIANT_BOOL online) = 0;
    virtual HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) = 0;
    virtual HRESULT OnProgress(BSTR systemTag, BSTR title, int32_t percent, VARIANT_BOOL show) = 0;
    virtual HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnPrint(BSTR systemTag, BSTR functionCall) = 0;

protected:
    ~IDtmEvents() = default;
};
