// A row of tabs above a frame.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// With a plain NMHDR: the user chose another tab.
constexpr int TCN_SELCHANGE = -551;

/// Its pages may be its children or its siblings: it lies below both.
class CTabCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// As the last tab; the first one is selected. Answers its index; -1 without a window.
    int AddItem(std::u16string_view text) const;
    /// -1 without tabs.
    int GetCurSel() const;
    /// Notifies nobody.
    void SetCurSel(int index) const;
    /// In client coordinates.
    RECT GetItemRect(int index) const;
    /// 1 when there are tabs: those that don't fit are scrolled.
    int GetRowCount() const;
};
