// What a DTM is and which device types it serves.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmInformation : IDispatch {
    static constexpr GUID iid = MakeGuid("036D147F-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetInformation(BSTR* information) = 0;

protected:
    ~IDtmInformation() = default;
};
