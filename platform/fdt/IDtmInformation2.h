// How a frame recognises a device type on the bus.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmInformation2 : IDispatch {
    static constexpr GUID iid = MakeGuid("C2934CC6-B72D-4611-890F-1C6531D1F8EB");

    virtual HRESULT GetDeviceIdentificationInformation(BSTR deviceType, BSTR protocolId,
                                                       BSTR* identification) = 0;

protected:
    ~IDtmInformation2() = default;
};
