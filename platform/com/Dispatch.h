// Calls by name.
#pragma once

#include "platform/com/Variant.h"

#include <span>
#include <string_view>

using DISPID = int32_t;

/// The base of the interfaces that the platform calls dual. An object that nobody calls by name keeps these
/// two answers.
struct IDispatch : IUnknown {
    static constexpr GUID iid = MakeGuid("00020400-0000-0000-C000-000000000046");

    virtual HRESULT GetIDsOfNames(std::u16string_view /*name*/, DISPID* /*member*/) { return E_NOTIMPL; }
    /// The arguments stand in the order of the method's parameters; the result may be null.
    virtual HRESULT Invoke(DISPID /*member*/, std::span<const VARIANT> /*arguments*/, VARIANT* /*result*/) {
        return E_NOTIMPL;
    }

protected:
    ~IDispatch() = default;
};
