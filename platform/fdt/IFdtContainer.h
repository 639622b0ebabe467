// The frame as a DTM knows it.
#pragma once

#include "platform/com/Dispatch.h"

/// The same object implements the other interfaces of the frame: events, dialogs, topology.
struct IFdtContainer : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1487-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT GetXMLSchemaPath(BSTR* path) = 0;

protected:
    ~IFdtContainer() = default;
};
