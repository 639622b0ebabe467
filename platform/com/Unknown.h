// The base of all COM interfaces.
#pragma once

#include "platform/com/Guid.h"

/// Each interface names its id in a static constant `iid`; ComPtr and the proxies find it there.
struct IUnknown {
    static constexpr GUID iid = MakeGuid("00000000-0000-0000-C000-000000000046");

    virtual HRESULT QueryInterface(const GUID& id, void** object) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

protected:
    ~IUnknown() = default;
};
