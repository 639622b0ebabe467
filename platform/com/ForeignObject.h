// An object as the threads that don't own it know it. Only proxies are built on this; everybody else uses
// Apartment.h.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/ProxyBase.h"

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>

/// There is one at most for each object, so that the object keeps its identity on all threads. It holds the
/// object until its own last release, which never waits, or until the object's thread is done; from then on
/// calls fail. Any thread may use it and its proxies.
class ForeignObject final : public IUnknown {
public:
    /// Only proxies answer this one.
    static constexpr GUID iid = MakeGuid("c3b0f8b5-6f0d-4c7e-9d0b-5e1b7a0c2f64");

    /// Empty for null. Call it where the pointer may be used; an object not known yet belongs to the calling
    /// thread. The named interface is then at hand for other threads without a call.
    static ComPtr<ForeignObject> Of(IUnknown* object, const GUID& id);

    /// Whether other threads can use the interface.
    bool HasProxy(const GUID& id) { return id == IUnknown::iid || FindProxy(id); }

    /// What the calling thread may use: the object itself on its own thread, a proxy elsewhere.
    HRESULT GetInterface(const GUID& id, void** object);

    /// Runs the body on the object's thread and gives its result and its error information;
    /// RPC_E_DISCONNECTED when that thread has ended.
    HRESULT Run(const std::function<HRESULT()>& body);

    HRESULT QueryInterface(const GUID& id, void** object) override;
    ULONG AddRef() override { return ++m_references; }
    ULONG Release() override;

    /// The objects of the calling thread are let go of and can no longer be called.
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

    // Touched by the owner's thread only, as what the proxies hold.
    ComPtr<IUnknown> m_object;

    std::mutex m_lock; // guards m_proxies
    std::map<GUID, std::unique_ptr<ProxyBase>> m_proxies;
};

/// The body's result; an exception that leaves it is a failure.
HRESULT ResultOf(const std::function<HRESULT()>& body);
