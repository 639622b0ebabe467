// How a DTM has the frame open and close its user interfaces.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtActiveX : IDispatch {
    static constexpr GUID iid = MakeGuid("5959F485-2C51-4A55-80A7-DD3C45D8BAF2");

    virtual HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* result) = 0;
    virtual HRESULT CloseActiveXControlRequest(BSTR invokeId, VARIANT_BOOL* result) = 0;

protected:
    ~IFdtActiveX() = default;
};
