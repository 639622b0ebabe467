// A tree of texts with icons.
#pragma once

#include "platform/windows/controls/ControlHandle.h"
#include "platform/windows/drawing/Image.h"

#include <vector>

/// Names an item. Handles ascend in the order of creation and are never used again; stale ones are harmless.
using HTREEITEM = struct HTREEITEM__*;

/// The parent of the top-level items.
constexpr std::nullptr_t TVI_ROOT = nullptr;
/// The place after all siblings.
constexpr std::nullptr_t TVI_LAST = nullptr;

/// With NMTREEVIEW, inside the call or the click that selects. It does not come for the item that is selected
/// already, nor when items are deleted or collapsed.
constexpr int TVN_SELCHANGED = -451;

struct NMTREEVIEW {
    NMHDR hdr;
    HTREEITEM itemOld = nullptr;
    HTREEITEM itemNew = nullptr;
};

class CTreeViewCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// After that child of the parent, or else as the last. The image is a position in the image list, for
    /// the selected item too.
    HTREEITEM InsertItem(std::u16string_view text, int image, HTREEITEM parent,
                         HTREEITEM after = TVI_LAST) const;
    /// With its descendants. When the selected item goes, none is selected.
    bool DeleteItem(HTREEITEM item) const;
    void DeleteAllItems() const;

    std::u16string GetItemText(HTREEITEM item) const;
    void SetItemImage(HTREEITEM item, int image) const;
    /// The icon that the item shows now.
    HICON GetItemIcon(HTREEITEM item) const;
    /// Icons of 16 by 16 pixels; with an empty list the items show none. Set it again after changing it.
    void SetImageList(std::vector<HICON> images) const;

    HTREEITEM GetRootItem() const;
    HTREEITEM GetNextSiblingItem(HTREEITEM item) const;
    HTREEITEM GetChildItem(HTREEITEM item) const;
    HTREEITEM GetParentItem(HTREEITEM item) const;
    HTREEITEM GetSelectedItem() const;

    /// Also brings the item into view. False, and no change, for null.
    bool SelectItem(HTREEITEM item) const;
    void Expand(HTREEITEM item) const;
    /// A selected descendant stays selected.
    void Collapse(HTREEITEM item) const;
    void EnsureVisible(HTREEITEM item) const;
    /// In client coordinates; empty below a collapsed item.
    RECT GetItemRect(HTREEITEM item) const;
};
