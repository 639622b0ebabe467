// Marshals the arguments of a call from the caller's thread to the object's thread, and back.
#pragma once

#include "platform/com/ForeignObject.h"
#include "platform/com/Variant.h"

#include <concepts>
#include <type_traits>

template <class T>
concept InterfaceType = std::derived_from<T, IUnknown>;

/// A pointer to something that the method fills in.
template <class T>
concept OutArgument = std::is_pointer_v<T> && !std::same_as<T, BSTR> &&
                      !std::is_const_v<std::remove_pointer_t<T>> && !std::is_void_v<std::remove_pointer_t<T>>;

/// Constructed on the caller's thread. Enter and Leave are called on the object's thread, before and after
/// the method; Return is called on the caller's thread. Plain values, strings and pointers pass unchanged,
/// because the caller blocks. Out values are cleared first, so that they are defined even if the call never
/// arrives.
template <class T>
class MarshalledArgument {
public:
    explicit MarshalledArgument(T value)
        : m_value(value) {
        if constexpr (OutArgument<T>) {
            if (m_value)
                *m_value = {};
        }
    }
    T Enter() { return m_value; }
    void Leave() {}
    void Return() {}

private:
    T m_value;
};

/// A pointer that is valid on the calling thread. Throws a COM error if the interface is not available.
template <InterfaceType Interface>
ComPtr<Interface> Unmarshal(const ComPtr<ForeignObject>& object) {
    if (!object)
        return {};
    void* pointer = nullptr;
    CheckError(object->GetInterface(Interface::iid, &pointer));
    return ComPtr<Interface>::Attach(static_cast<Interface*>(pointer));
}

template <InterfaceType Interface>
class MarshalledArgument<Interface*> {
public:
    explicit MarshalledArgument(Interface* object)
        : m_object(ForeignObject::Of(object, Interface::iid)) {}
    Interface* Enter() {
        m_local = Unmarshal<Interface>(m_object);
        return m_local.Get();
    }
    void Leave() { m_local = {}; }
    void Return() {}

private:
    ComPtr<ForeignObject> m_object;
    ComPtr<Interface> m_local;
};

template <InterfaceType Interface>
class MarshalledArgument<Interface**> {
public:
    explicit MarshalledArgument(Interface** out)
        : m_out(out) {
        if (m_out)
            *m_out = nullptr;
    }
    Interface** Enter() { return m_out ? m_local.Out() : nullptr; }
    void Leave() {
        m_object = ForeignObject::Of(m_local.Get(), Interface::iid);
        m_local = {};
    }
    void Return() {
        if (m_out)
            *m_out = Unmarshal<Interface>(m_object).Detach();
    }

private:
    Interface** m_out;
    ComPtr<Interface> m_local;
    ComPtr<ForeignObject> m_object;
};

/// An interface pointer in the variant is marshalled like an interface argument.
template <>
class MarshalledArgument<VARIANT> {
public:
    explicit MarshalledArgument(const VARIANT& value)
        : m_value(value)
        , m_object(IsObject(value.vt) ? value.punkVal : nullptr) {}
    VARIANT Enter() {
        if (IsObject(m_value.vt))
            m_value.punkVal = m_object.Enter();
        return m_value;
    }
    void Leave() { m_object.Leave(); }
    void Return() {}

private:
    VARIANT m_value;
    MarshalledArgument<IUnknown*> m_object;
};

template <>
class MarshalledArgument<VARIANT*> {
public:
    explicit MarshalledArgument(VARIANT* out)
        : m_out(out)
        , m_object(out ? &out->punkVal : nullptr) {
        if (m_out)
            *m_out = {};
    }
    VARIANT* Enter() { return m_out; }
    void Leave() {
        if (!HasObject())
            return;
        *m_object.Enter() = std::exchange(m_out->punkVal, nullptr);
        m_object.Leave();
    }
    void Return() {
        if (HasObject())
            m_object.Return();
    }

private:
    bool HasObject() const { return m_out && IsObject(m_out->vt); }

    VARIANT* m_out;
    MarshalledArgument<IUnknown**> m_object;
};
