// What a ForeignObject needs to know of its proxies.
#pragma once

#include "platform/com/Unknown.h"

#include <memory>

class ForeignObject;

/// The proxy for one interface of a foreign object. Proxy.h has the typed part.
class ProxyBase {
public:
    /// Makes the proxy for an interface pointer of the object, whose reference it takes over.
    using Maker = std::unique_ptr<ProxyBase> (*)(ForeignObject& object, void* target);
    static void Register(const GUID& id, Maker maker);

    ProxyBase() = default;
    ProxyBase(const ProxyBase&) = delete;
    ProxyBase& operator=(const ProxyBase&) = delete;
    virtual ~ProxyBase() = default;

    /// The pointer that QueryInterface returns.
    virtual void* Pointer() = 0;
    /// Releases the object.
    virtual void Disconnect() = 0;
};
