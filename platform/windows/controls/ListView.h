// A table of texts, or a list with check boxes.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

constexpr DWORD LVS_EX_GRIDLINES = 0x01;
constexpr DWORD LVS_EX_CHECKBOXES = 0x04;
constexpr DWORD LVS_EX_FULLROWSELECT = 0x20;

constexpr UINT LVIS_UNCHECKED = 0x1000;
constexpr UINT LVIS_CHECKED = 0x2000;

/// With NMLISTVIEW, inside the change, when a check box really changes, by the user or by SetCheckState.
/// Inserting and selecting report nothing.
constexpr int LVN_ITEMCHANGED = -101;

struct NMLISTVIEW {
    NMHDR hdr;
    int iItem = 0;
    UINT uNewState = 0; ///< exactly LVIS_CHECKED or LVIS_UNCHECKED
};

/// A click on a check box, or Space, toggles it; a click on the text only selects.
class CListViewCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// Before items are inserted.
    void SetExtendedListViewStyle(DWORD style) const;
    /// As the last column; the width is in pixels.
    void AddColumn(std::u16string_view heading, int width) const;

    /// Before the row of that number, else as the last one. Answers the new row; -1 without a window.
    int InsertItem(int row, std::u16string_view text) const;
    /// The row stays where it is.
    void SetItemText(int row, int column, std::u16string_view text) const;
    std::u16string GetItemText(int row, int column) const;
    void DeleteAllItems() const;
    int GetItemCount() const;
    /// In client coordinates; the check box is at its left end.
    RECT GetItemRect(int row) const;

    bool GetCheckState(int row) const;
    void SetCheckState(int row, bool checked) const;
};
