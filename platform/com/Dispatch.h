// Late binding: calling an object's methods by name.
#pragma once

#include "platform/com/Variant.h"

#include <span>
#include <string_view>

using DISPID = int32_t;

/// The base of dual interfaces. An object that is never called by name keeps the default implementations.
struct IDispatch : IUnknown {
    static constexpr GUID iid = MakeGuid("00020400-0000-0000-C000-000000000046");

    virtual HRESULT GetIDsOfNames(std::u16string_view /*name*/, DISPID* /*member*/) { return E_NOTIMPL; }
    /// The arguments are in the order of the method's parameters; `result` may be null.
    virtual HRESULT Invoke(DISPID /*member*/, std::span<const VARIANT> /*arguments*/, VARIANT* /*result*/) {
        return E_NOTIMPL;
    }

protected:
    ~IDispatch() = default;
};
