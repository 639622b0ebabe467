// Push buttons, check boxes and radio buttons.
#pragma once

#include "platform/windows/controls/ControlHandle.h"
#include "platform/windows/drawing/Image.h"

/// The only notification is BN_CLICKED, for the mouse, Space and Click; a check box or radio button has
/// changed by then. A click with the mouse takes the focus first. Enter presses no button.
///
/// Radio buttons exclude each other from one with WS_GROUP up to the next such sibling.
class CButton : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// Nothing for a disabled button.
    void Click() const;
    bool GetCheck() const;
    /// Notifies nobody and changes no other button.
    void SetCheck(bool checked) const;
    void SetBitmap(const HBITMAP& bitmap) const;
};
