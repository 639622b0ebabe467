// Calls by name to a control: Notify, Init and PrepareToRelease.
#pragma once

#include "platform/com/Dispatch.h"

class CFdtActiveXImpl;

constexpr HRESULT DISP_E_MEMBERNOTFOUND = MakeHresult(0x80020003);
constexpr HRESULT DISP_E_UNKNOWNNAME = MakeHresult(0x80020006);
constexpr HRESULT DISP_E_BADPARAMCOUNT = MakeHresult(0x8002000E);
constexpr DISPID DISPID_UNKNOWN = -1;

namespace ControlDispatch {

/// Names are compared without regard to case.
HRESULT GetIDsOfNames(std::u16string_view name, DISPID* member);
/// The result of Init and PrepareToRelease is a VT_BOOL; Notify has none.
HRESULT Invoke(CFdtActiveXImpl& frame, DISPID member, std::span<const VARIANT> arguments, VARIANT* result);

} // namespace ControlDispatch
