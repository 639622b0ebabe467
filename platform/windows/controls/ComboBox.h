// Drop-down lists, with or without an edit field.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// No entry.
constexpr int CB_ERR = -1;

/// CBN_SELCHANGE comes only when the user chooses an entry, also the same one again, with the selection
/// already set; CBN_DROPDOWN before the list opens. The window is as high as its field whatever height it is
/// given, and the list shows seven entries. The window's text is that of the field.
class CComboBox : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    void ResetContent() const;
    /// Answers the entry's index. Neither sorts nor selects.
    int AddString(std::u16string_view text) const;
    int GetCount() const;

    int GetCurSel() const;
    /// An index without entry selects nothing. Notifies nobody.
    void SetCurSel(int index) const;
};
