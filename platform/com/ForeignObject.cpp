/*
 * Lets threads use COM objects that belong to another thread. A table shared by all threads maps
 * an object's identity to its ForeignObject, which holds the object and one proxy for each
 * interface asked for. A missing proxy is made on the owner's thread, through Run if the request
 * comes from elsewhere. The last Release, or the disconnection of the owner's thread, takes the
 * entry out of the table.
 */
#include "platform/com/ForeignObject.h"

#include "platform/com/Apartment.h"
#include "platform/com/ErrorInfo.h"
#include "platform/threads/Messages.h"

#include <vector>

namespace {
struct Table {
    std::mutex lock; // guards everything below; never held while calling out
    std::map<GUID, ProxyBase::Maker> makers;
    // The pointers hold no references; Release erases the entry under the lock before the
    // ForeignObject is deleted.
    std::map<IUnknown*, ForeignObject*> objects;
};

/// Never destroyed, because threads may still run during static destruction.
Table& GetTable() {
    static Table& table = *std::make_unique<Table>().release();
    return table;
}

ProxyBase::Maker FindMaker(const GUID& id) {
    Table& table = GetTable();
    const std::lock_guard guard(table.lock);
    const auto found = table.makers.find(id);
    return found == table.makers.end() ? nullptr : found->second;
}
} // namespace

void ProxyBase::Register(const GUID& id, Maker maker) {
    Table& table = GetTable();
    const std::lock_guard guard(table.lock);
    table.makers[id] = maker;
}

HRESULT ResultOf(const std::function<HRESULT()>& body) {
    try {
        return body();
    } catch (const _com_error& error) {
        return error.Error();
    } catch (...) {
        return RPC_E_SERVERFAULT;
    }
}

ForeignObject::ForeignObject(ComPtr<IUnknown> object)
    : m_owner(GetCurrentThreadId())
    , m_identity(object.Get())
    , m_object(std::move(object)) {}

ComPtr<ForeignObject> ForeignObject::Of(IUnknown* object, const GUID& id) {
    const ComPtr<IUnknown> pointer(object);
    // A proxy answers this id with its ForeignObject, so passing a proxy on does not create a
    // proxy for a proxy.
    ComPtr<ForeignObject> known = pointer.As<ForeignObject>();
    if (known || !object)
        return known;

    // A thread that marshals an object without having called CoInitialize is initialised until it ends.
    if (CoInitialize() == S_FALSE)
        CoUninitialize();
    // COM returns the same IUnknown pointer whichever interface is asked, which makes it fit as
    // the table's key.
    const auto identity = pointer.As<IUnknown>();
    {
        Table& table = GetTable();
        const std::lock_guard guard(table.lock);
        ForeignObject*& entry = table.objects[identity.Get()];
        if (!entry)
            entry = new ForeignObject(identity);
        // Takes the reference under the lock. The count reaches 0 only under that lock, so an
        // entry found here cannot be deleted in between.
        known = entry;
    }
    // A failure is ignored here: the interface then has no proxy, which HasProxy reports.
    if (known->m_owner == GetCurrentThreadId() && !known->FindProxy(id))
        known->AddProxy(id, FindMaker(id));
    return known;
}

HRESULT ForeignObject::GetInterface(const GUID& id, void** object) {
    if (m_owner != GetCurrentThreadId())
        return QueryInterface(id, object);
    if (m_object)
        return m_object->QueryInterface(id, object);
    *object = nullptr;
    return RPC_E_DISCONNECTED;
}

HRESULT ForeignObject::Run(const std::function<HRESULT()>& body) {
    // Stays the result if InvokeOn does not run the body.
    HRESULT result = RPC_E_DISCONNECTED;
    std::shared_ptr<const ErrorInfo> error;
    InvokeOn(m_owner, [&] {
        // The thread may be in the middle of an operation that has set error information of its own.
        auto own = GetErrorInfo();
        result = ResultOf(body);
        error = GetErrorInfo();
        SetErrorInfo(std::move(own));
    });
    // Error information is kept per thread, so it is carried over from the owner's thread. Null
    // clears what an earlier call left on this one.
    SetErrorInfo(std::move(error));
    return result;
}

HRESULT ForeignObject::QueryInterface(const GUID& id, void** object) {
    if (!object)
        return E_POINTER;
    *object = nullptr;
    if (id == iid || id == IUnknown::iid) {
        *object = this;
    } else {
        ProxyBase* proxy = FindProxy(id);
        if (!proxy) {
            const auto maker = FindMaker(id);
            if (!maker)
                return E_NOINTERFACE;
            const HRESULT result = Run([&] { return AddProxy(id, maker); });
            if (FAILED(result))
                return result;
            // Looked up again, because another thread may have added its proxy first, and that one
            // stays in the map.
            proxy = FindProxy(id);
        }
        *object = proxy->Pointer();
    }
    // The reference counts on the ForeignObject, which owns the proxy.
    AddRef();
    return S_OK;
}

ULONG ForeignObject::Release() {
    // Only references above the last are dropped without the lock. If the count is 1 and Of raises
    // it to 2 before the lock is taken, the decrement below leaves 1 and nothing is deleted.
    for (ULONG count = m_references; count > 1;) {
        if (m_references.compare_exchange_weak(count, count - 1))
            return count - 1;
    }
    {
        Table& table = GetTable();
        const std::lock_guard guard(table.lock);
        if (const ULONG left = --m_references)
            return left;
        const auto entry = table.objects.find(m_identity);
        // After a disconnection the same address may already have a new ForeignObject, whose entry
        // must stay.
        if (entry != table.objects.end() && entry->second == this)
            table.objects.erase(entry);
        // The object is released on its own thread. The call is posted under the lock, so that an ending
        // thread finds either the table entry or the call.
        if (m_owner != GetCurrentThreadId() && PostCall(m_owner, [this] { delete this; }))
            return 0;
    }
    delete this; // on the owner's thread, or already disconnected
    return 0;
}

ProxyBase* ForeignObject::FindProxy(const GUID& id) {
    const std::lock_guard guard(m_lock);
    const auto found = m_proxies.find(id);
    return found == m_proxies.end() ? nullptr : found->second.get();
}

HRESULT ForeignObject::AddProxy(const GUID& id, ProxyBase::Maker maker) {
    if (!m_object)
        return RPC_E_DISCONNECTED;
    if (!maker)
        return E_NOINTERFACE;
    void* target = nullptr;
    const HRESULT result = m_object->QueryInterface(id, &target);
    if (FAILED(result))
        return result;
    // Declared before the lock: if another thread was quicker, destroying this proxy calls the object.
    auto proxy = maker(*this, target);
    const std::lock_guard guard(m_lock);
    // Keeps a proxy that is already there, since pointers to it may have been handed out.
    m_proxies.try_emplace(id, std::move(proxy));
    return S_OK;
}

void ForeignObject::Disconnect() {
    // The pointers are copied so that m_lock is free while the proxies disconnect. They stay valid
    // because no proxy is removed from the map.
    std::vector<ProxyBase*> proxies;
    {
        const std::lock_guard guard(m_lock);
        for (const auto& [id, proxy] : m_proxies)
            proxies.push_back(proxy.get());
    }
    for (ProxyBase* proxy : proxies)
        proxy->Disconnect();
    m_object = {};
}

void ForeignObject::DisconnectThread() {
    // These references keep the objects alive after they leave the table. They are dropped after
    // the lock is released, because Release takes it again.
    std::vector<ComPtr<ForeignObject>> own;
    {
        Table& table = GetTable();
        const std::lock_guard guard(table.lock);
        std::erase_if(table.objects, [&](const auto& entry) {
            const bool isOwn = entry.second->m_owner == GetCurrentThreadId();
            if (isOwn)
                own.emplace_back(entry.second);
            return isOwn;
        });
    }
    for (const auto& object : own)
        object->Disconnect();
}
