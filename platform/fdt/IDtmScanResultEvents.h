// How a frame of FDT 1.2.1 gets the result of a bus scan.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmScanResultEvents : IDispatch {
    static constexpr GUID iid = MakeGuid("515590B9-5177-474A-9310-708A3E785B2B");

    virtual HRESULT OnScanResponse(BSTR invokeId, BSTR response) = 0;

protected:
    ~IDtmScanResultEvents() = default;
};
