// What every object needs: a count of references and answers to queries.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/Dispatch.h"
#include "platform/com/ModuleLock.h"

#include <atomic>
#include <utility>

/// Base of an object that offers the named interfaces. They are looked up in this order; the first is also
/// the object's identity and, when it is dual, its IDispatch. Make it with MakeObject or through a class
/// factory; its last release deletes it. It keeps its module in use.
template <class First, class... Others>
class ComObject : public First, public Others... {
public:
    ComObject(const ComObject&) = delete;
    ComObject& operator=(const ComObject&) = delete;

    HRESULT QueryInterface(const GUID& id, void** object) override {
        return m_controller->QueryInterface(id, object);
    }
    ULONG AddRef() override { return m_controller->AddRef(); }
    ULONG Release() override { return m_controller->Release(); }

    /// Run by the class factory after the constructor; a failure ends the object and fails the creation.
    virtual HRESULT FinalConstruct() { return S_OK; }

    /// Makes this the inner object of an aggregate: from now on its interfaces count and query on the outer
    /// one, which holds it by the result.
    IUnknown* Aggregate(IUnknown& outer) {
        m_controller = &outer;
        return &m_inner;
    }

protected:
    ComObject() = default;
    virtual ~ComObject() = default;

    /// Null for an interface that is not offered. An object overrides it to offer one only on a condition, or
    /// to answer IDispatch with another interface than its first.
    virtual void* FindInterface(const GUID& id) {
        if constexpr (std::derived_from<First, IDispatch>) {
            if (id == IDispatch::iid)
                return static_cast<IDispatch*>(static_cast<First*>(this));
        }
        void* found = Find<First>(id);
        (void)(found || ... || (found = Find<Others>(id)));
        return found;
    }

private:
    /// The object's own count and queries, whether it is aggregated or not.
    class InnerUnknown final : public IUnknown {
    public:
        explicit InnerUnknown(ComObject& object)
            : m_object(object) {}

        HRESULT QueryInterface(const GUID& id, void** object) override {
            if (!object)
                return E_POINTER;
            if (id == IUnknown::iid) {
                *object = m_object.m_controller == this
                              ? static_cast<IUnknown*>(static_cast<First*>(&m_object))
                              : this;
                AddRef();
                return S_OK;
            }
            *object = m_object.FindInterface(id);
            if (!*object)
                return E_NOINTERFACE;
            m_object.AddRef();
            return S_OK;
        }
        ULONG AddRef() override { return ++m_references; }
        ULONG Release() override {
            const ULONG left = --m_references;
            if (left == 0) {
                m_references = 1; // a reference that the destructor takes and gives back deletes nothing
                delete &m_object;
            }
            return left;
        }

    private:
        ComObject& m_object;
        std::atomic<ULONG> m_references = 1;
    };

    template <class Interface>
    Interface* Find(const GUID& id) {
        return id == Interface::iid ? static_cast<Interface*>(this) : nullptr;
    }

    ModuleLock m_moduleLock;
    InnerUnknown m_inner{*this};
    IUnknown* m_controller = &m_inner;
};

template <class Object, class... Arguments>
ComPtr<Object> MakeObject(Arguments&&... arguments) {
    return ComPtr<Object>::Attach(new Object(std::forward<Arguments>(arguments)...));
}
