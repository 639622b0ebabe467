/*
 * Lets one thread pass an object to another as a number. Registering stores the object's
 * ForeignObject under a new cookie, a lookup asks it for a pointer that is valid on the calling
 * thread, and revoking drops the stored reference. The mutex guards the map and the counter, and
 * is not held while objects are called.
 */
#include "platform/com/Apartment.h"
#include "platform/com/ForeignObject.h"

#include <map>
#include <memory>
#include <mutex>

namespace {
class GlobalInterfaceTable final : public IGlobalInterfaceTable {
public:
    HRESULT RegisterInterfaceInGlobal(IUnknown* object, const GUID& id, DWORD* cookie) override {
        if (!object || !cookie)
            return E_INVALIDARG;
        *cookie = 0;
        void* offered = nullptr;
        // Asks the object itself first, so that the caller gets the object's own result if it
        // lacks the interface.
        const HRESULT result = object->QueryInterface(id, &offered);
        if (FAILED(result))
            return result;
        const auto held = ComPtr<IUnknown>::Attach(static_cast<IUnknown*>(offered));

        const auto known = ForeignObject::Of(object, id);
        if (!known->HasProxy(id)) // no other thread could use it
            return E_NOINTERFACE;
        const std::lock_guard guard(m_lock);
        do {
            // Skips 0 when the counter wraps around, and cookies still in use: after the highest
            // value comes 1, or the next free one.
            ++m_last;
        } while (m_last == 0 || m_objects.contains(m_last));
        m_objects.emplace(m_last, known);
        *cookie = m_last;
        return S_OK;
    }

    HRESULT GetInterfaceFromGlobal(DWORD cookie, const GUID& id, void** object) override {
        if (!object)
            return E_INVALIDARG;
        *object = nullptr;
        const auto known = Find(cookie);
        return known ? known->GetInterface(id, object) : E_INVALIDARG;
    }

    HRESULT RevokeInterfaceFromGlobal(DWORD cookie) override {
        // Released outside the lock, because that may call the object.
        decltype(m_objects)::node_type entry;
        // Declared after the entry and therefore destroyed before it: the mutex is free when the
        // reference is dropped.
        const std::lock_guard guard(m_lock);
        entry = m_objects.extract(cookie);
        return entry ? S_OK : E_INVALIDARG;
    }

private:
    ComPtr<ForeignObject> Find(DWORD cookie) {
        const std::lock_guard guard(m_lock);
        const auto found = m_objects.find(cookie);
        // Returns a reference of its own, so a concurrent revocation cannot delete the
        // ForeignObject while the caller uses it without the lock.
        return found == m_objects.end() ? ComPtr<ForeignObject>() : found->second;
    }

    std::mutex m_lock; // guards everything below
    std::map<DWORD, ComPtr<ForeignObject>> m_objects;
    DWORD m_last = 0;
};
} // namespace

IGlobalInterfaceTable& StdGlobalInterfaceTable() {
    // Never destroyed, because threads may still run during static destruction.
    static IGlobalInterfaceTable& table = *std::make_unique<GlobalInterfaceTable>().release();
    return table;
}
