// One channel of a DTM: a process value, or a way to further devices.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtChannel : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1488-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetChannelPath(BSTR* path) = 0;
    virtual HRESULT GetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR* document) = 0;
    virtual HRESULT SetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR document,
                                         VARIANT_BOOL* result) = 0;

protected:
    ~IFdtChannel() = default;
};
