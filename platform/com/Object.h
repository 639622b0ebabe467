// What every object needs: a count of references and answers to queries.
#pragma once

#include "platform/com/ComPtr.h"

#include <atomic>

/// Base of an object that offers the named interfaces. They are looked up in this order; the first is also
/// the object's identity. Make it with MakeObject; its last release deletes it.
template <class First, class... Others>
class ComObject : public First, public Others... {
public:
    ComObject(const ComObject&) = delete;
    ComObject& operator=(const ComObject&) = delete;

    HRESULT QueryInterface(const GUID& id, void** object) override {
        if (!object)
            return E_POINTER;
        *object = id == IUnknown::iid ? static_cast<First*>(this) : Find<First>(id);
        (void)(*object || ... || (*object = Find<Others>(id)));
        if (!*object)
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }

    ULONG AddRef() override { return ++m_references; }

    ULONG Release() override {
        const ULONG left = --m_references;
        if (left == 0)
            delete this;
        return left;
    }

protected:
    ComObject() = default;
    virtual ~ComObject() = default;

private:
    template <class Interface>
    Interface* Find(const GUID& id) {
        return id == Interface::iid ? static_cast<Interface*>(this) : nullptr;
    }

    std::atomic<ULONG> m_references = 1;
};

template <class Object, class... Arguments>
ComPtr<Object> MakeObject(Arguments&&... arguments) {
    return ComPtr<Object>::Attach(new Object(std::forward<Arguments>(arguments)...));
}
