// A smart pointer for COM interfaces.
#pragma once

#include "platform/com/ComError.h"
#include "platform/com/Unknown.h"

#include <concepts>
#include <utility>

/// Owns one reference. An empty one throws the COM error E_POINTER when it is used.
template <class Interface>
class ComPtr {
public:
    ComPtr() = default;
    ComPtr(Interface* object)
        : m_object(object) {
        if (m_object)
            m_object->AddRef();
    }
    ComPtr(const ComPtr& other)
        : ComPtr(other.m_object) {}
    template <class Derived>
        requires std::convertible_to<Derived*, Interface*>
    ComPtr(const ComPtr<Derived>& other)
        : ComPtr(other.Get()) {}
    ComPtr(ComPtr&& other) noexcept
        : m_object(std::exchange(other.m_object, nullptr)) {}
    ~ComPtr() {
        if (m_object)
            m_object->Release();
    }

    ComPtr& operator=(ComPtr other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }

    /// Takes over a reference that the caller holds.
    static ComPtr Attach(Interface* object) {
        ComPtr pointer;
        pointer.m_object = object;
        return pointer;
    }

    /// Passes ownership of the reference to the caller.
    [[nodiscard]] Interface* Detach() { return std::exchange(m_object, nullptr); }

    Interface* Get() const { return m_object; }
    explicit operator bool() const { return m_object != nullptr; }
    bool operator==(const ComPtr& other) const { return m_object == other.m_object; }

    Interface* operator->() const {
        if (!m_object)
            throw _com_error(E_POINTER);
        return m_object;
    }

    /// For an out argument: releases the current object first.
    Interface** Out() {
        *this = {};
        return &m_object;
    }

    /// QueryInterface: empty when the object lacks the interface. Any other failure throws.
    template <class Other>
    ComPtr<Other> As() const {
        ComPtr<Other> other;
        if (!m_object)
            return other;
        void* object = nullptr;
        const HRESULT result = m_object->QueryInterface(Other::iid, &object);
        if (result == E_NOINTERFACE)
            return other;
        CheckError(result);
        return ComPtr<Other>::Attach(static_cast<Other*>(object));
    }

private:
    Interface* m_object = nullptr;
};
