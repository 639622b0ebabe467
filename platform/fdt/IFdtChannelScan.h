// The bus scan of FDT 1.2.1.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtChannelScan : IDispatch {
    static constexpr GUID iid = MakeGuid("64A4310D-F9EE-411D-B4F9-51D3360DF359");

    virtual HRESULT ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) = 0;
    virtual HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* result) = 0;

protected:
    ~IFdtChannelScan() = default;
};
