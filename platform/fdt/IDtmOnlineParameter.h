// Transfers between a DTM and its device.
#pragma once

#include "platform/com/Dispatch.h"

/// A request returns at once; IDtmEvents reports its end under the same invoke id.
struct IDtmOnlineParameter : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1483-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* result) = 0;
    virtual HRESULT DownloadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* result) = 0;
    virtual HRESULT UploadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* result) = 0;

protected:
    ~IDtmOnlineParameter() = default;
};
