// The proxy manager of a COM object: what stands for it on the threads that do not own it. Only proxies use
// this header; other code uses Apartment.h.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/ProxyBase.h"

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>

/// There is at most one for each object, so that the object keeps its identity on all threads. It holds a
/// reference to the object until its own last release, which never blocks, or until the object's thread
/// uninitialises COM; calls fail from then on. Any thread may use it and its proxies.
class ForeignObject final : public IUnknown {
public:
    /// Only proxies support this interface id.
    static constexpr GUID iid = MakeGuid("c3b0f8b5-6f0d-4c7e-9d0b-5e1b7a0c2f64");

    /// Empty for null. Call it on a thread where the pointer is valid; an object that is not known yet is
    /// assigned to the calling thread. Other threads can then get the named interface without a cross-thread
    /// call.
    static ComPtr<ForeignObject> Of(IUnknown* object, const GUID& id);

    /// Whether other threads can use the interface.
    bool HasProxy(const GUID& id) { return id == IUnknown::iid || FindProxy(id); }

    /// A pointer that is valid on the calling thread: the object itself on its own thread, a proxy elsewhere.
    HRESULT GetInterface(const GUID& id, void** object);

    /// Runs the body on the object's thread and returns its result and its error information;
    /// RPC_E_DISCONNECTED when that thread has ended.
    HRESULT Run(const std::function<HRESULT()>& body);

    HRESULT QueryInterface(const GUID& id, void** object) override;
    ULONG AddRef() override { return ++m_references; }
    ULONG Release() override;

    /// Releases the objects of the calling thread; their proxies fail from then on.
    static void DisconnectThread();

private:
    explicit ForeignObject(ComPtr<IUnknown> object);
    ~ForeignObject() = default;

    ProxyBase* FindProxy(const GUID& id);
    HRESULT AddProxy(const GUID& id, ProxyBase::Maker maker);
    void Disconnect();

    const DWORD m_owner;
    IUnknown* const m_identity;
    std::atomic<ULONG> m_references = 0; // becomes 0 only under the lock of the table of foreign objects

    // Used only on the owner's thread, like the pointers that the proxies hold.
    ComPtr<IUnknown> m_object;

    std::mutex m_lock; // guards m_proxies
    std::map<GUID, std::unique_ptr<ProxyBase>> m_proxies;
};

/// Runs the body and converts an exception into a failure HRESULT.
HRESULT ResultOf(const std::function<HRESULT()>& body);
