// A field for an IPv4 address.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// Its children are four edits with the ids 0 to 3; Tab, and a dot, move from one to the next. Their
/// WM_COMMAND notifications, EN_KILLFOCUS among them, come to the address window itself.
class CIPAddressCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// The first field is the highest byte; an empty field counts as 0.
    DWORD GetAddress() const;
    void SetAddress(DWORD address) const;
    /// The user has changed a field since SetAddress.
    bool GetModify() const;
};
