// Objects belong to the thread that made them. This is how other threads reach them.
#pragma once

#include "platform/com/ComPtr.h"

#include <optional>

/// Each thread that uses objects says so first, and says when it is done.
HRESULT CoInitialize();
void CoUninitialize();

/// CoInitialize and CoUninitialize for a scope.
class ComScope {
public:
    ComScope() { CoInitialize(); }
    ComScope(const ComScope&) = delete;
    ComScope& operator=(const ComScope&) = delete;
    ~ComScope() { CoUninitialize(); }
};

/// The process-wide table through which interface pointers cross threads.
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
