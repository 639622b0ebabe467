// What the frame asks about a connected device.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmOnlineDiagnosis : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1477-387B-11D4-86E1-00E0987270B9");

    /// Whether the device holds the values that the DTM has for it.
    virtual HRESULT Compare(BSTR* compareResult) = 0;
    virtual HRESULT GetDeviceStatus(BSTR* deviceStatus) = 0;

protected:
    ~IDtmOnlineDiagnosis() = default;
};
