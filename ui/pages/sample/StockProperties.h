// The standard properties of a control, which a container reads and writes by name.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/threads/Messages.h"

#include <map>

/// Only keeps the values. HWND and ReadyState cannot be written.
class CStockProperties {
public:
    /// Names are compared without regard to case.
    static HRESULT GetIDsOfNames(std::u16string_view name, DISPID* member);
    /// Without an argument it reads the property; with one it converts and stores that, and redraws the
    /// window.
    HRESULT Invoke(HWND window, DISPID member, std::span<const VARIANT> arguments, VARIANT* result);

private:
    /// Those that have been written.
    std::map<DISPID, Variant> m_values;
};
