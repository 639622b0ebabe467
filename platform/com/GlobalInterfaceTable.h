// Hands interface pointers from one thread to another.
#pragma once

#include "platform/com/Unknown.h"

/// The process-wide table through which interface pointers cross threads. A call through a proxy runs on the
/// thread that made the object, while that thread dispatches messages or waits pumping; the caller waits and
/// serves calls that come back. Interfaces among the arguments cross in the same way. A proxy's last release
/// never waits. Which interfaces have proxies stands in platform/fdt/Proxies.cpp.
struct IGlobalInterfaceTable {
    /// The cookie is never 0. The table holds a reference until it is revoked.
    virtual HRESULT RegisterInterfaceInGlobal(IUnknown* object, const GUID& id, DWORD* cookie) = 0;
    /// The object itself on its own thread, a proxy elsewhere; E_INVALIDARG and null for an unknown cookie.
    virtual HRESULT GetInterfaceFromGlobal(DWORD cookie, const GUID& id, void** object) = 0;
    virtual HRESULT RevokeInterfaceFromGlobal(DWORD cookie) = 0;

protected:
    ~IGlobalInterfaceTable() = default;
};
IGlobalInterfaceTable& StdGlobalInterfaceTable();
