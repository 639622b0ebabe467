// Hands interface pointers from one thread to another.
#pragma once

#include "platform/com/Unknown.h"

/// The process-wide table through which interface pointers cross threads. A call through a proxy runs on the
/// thread that created the object, while that thread dispatches messages or is in a pumping wait. The caller
/// blocks and serves incoming calls meanwhile. Interface arguments are marshalled in the same way. The last
/// release of a proxy never blocks. platform/fdt/Proxies.cpp lists the interfaces that have proxies.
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
