// How interface pointers that the DTM keeps reach the threads that use them.
#pragma once

#include "platform/com/ComPtr.h"

/// Pointers wait here under a cookie, which is never 0. Safe on any thread.
class CGIT {
public:
    /// Keeps the object until the cookie is revoked. Throws CBaseException RegisterInterface.
    template <class Interface>
    DWORD RegisterInterface(Interface* object) {
        return Register(object, Interface::iid);
    }

    /// The object as the calling thread may use it; empty for cookie 0 and one that is revoked.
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
