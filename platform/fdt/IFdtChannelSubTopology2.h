// Bus addresses for the devices behind a communication channel.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtChannelSubTopology2 : IDispatch {
    static constexpr GUID iid = MakeGuid("6359FBF1-D373-4202-90E8-E696C37739D4");

    virtual HRESULT SetChildrenAddresses(BSTR deviceList, BSTR* addressedList) = 0;

protected:
    ~IFdtChannelSubTopology2() = default;
};
