// What a ForeignObject needs to know of its proxies.
#pragma once

#include "platform/com/Unknown.h"

#include <memory>

class ForeignObject;

/// One interface of a foreign object; Proxy.h has the rest of it.
class ProxyBase {
public:
    /// Makes the proxy for an interface pointer of the object, whose reference it takes over.
    using Maker = std::unique_ptr<ProxyBase> (*)(ForeignObject& object, void* target);
    static void Register(const GUID& id, Maker maker);

    ProxyBase() = default;
    ProxyBase(const ProxyBase&) = delete;
    ProxyBase& operator=(const ProxyBase&) = delete;
    virtual ~ProxyBase() = default;

    /// What QueryInterface gives out.
    virtual void* Pointer() = 0;
    /// Lets go of the object.
    virtual void Disconnect() = 0;
};
