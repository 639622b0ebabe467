// The DTM's access to the global interface table, which hands interface pointers to other threads.
#pragma once

#include "platform/com/ComPtr.h"

/// Thread-safe. Each pointer is registered under a cookie, which is never 0.
class CGIT {
public:
    /// Keeps the object until the cookie is revoked. Throws CBaseException RegisterInterface.
    template <class Interface>
    DWORD RegisterInterface(Interface* object) {
        return Register(object, Interface::iid);
    }

    /// A pointer that is valid on the calling thread; empty for cookie 0 and for a revoked cookie.
    template <class Interface>
    ComPtr<Interface> GetInterface(DWORD cookie) {
        return ComPtr<Interface>::Attach(static_cast<Interface*>(Get(cookie, Interface::iid)));
    }

    /// Cookies that are 0 or revoked are ignored.
    void RevokeInterface(DWORD cookie);

private:
    DWORD Register(IUnknown* object, const IID& id);
    void* Get(DWORD cookie, const IID& id);
};

CGIT& GetGIT();
