// The tree from which the user picks a view.
#pragma once

#include "platform/windows/controls/TreeView.h"
#include "ui/framework/views/ViewState.h"

/// The area owns it, for as long as its item exists.
struct NavigationEntry {
    int32_t viewId = 0;
    HTREEITEM item = nullptr;
    ViewState state = ViewState::Normal;
    /// Free text from the layout description.
    std::u16string tag = {};
};

enum class StateIconMode : int32_t {
    None = 0,
    /// The states that SetViewStates was given.
    FromDescription = 1,
    /// The highest state of an entry's view and of all views below it.
    FromViews = 2,
};

/// Selecting an item activates its view. Where several entries match, the one that was added first is meant.
class INavigationArea {
public:
    virtual ~INavigationArea() = default;

    /// The tree, for CTreeViewCtrl.
    virtual HWND GetHwnd() const = 0;
    virtual void Enable(bool enable) = 0;
    /// Also brings the selected item into view.
    virtual void ExpandAll() = 0;
    virtual void CollapseAll() = 0;

    /// As a child of the parent, which may be TVI_ROOT. Null when the tree cannot take it.
    virtual NavigationEntry* AddEntry(int32_t viewId, std::u16string_view label, HTREEITEM parent,
                                      HTREEITEM insertAfter = TVI_LAST) = 0;
    /// False, and no change, for an item that has children.
    virtual bool DeleteEntry(HTREEITEM item) = 0;
    /// All descendants; the item stays.
    virtual void DeleteChildren(HTREEITEM item) = 0;
    virtual void DeleteAllEntries() = 0;

    // Null when there is none.
    virtual NavigationEntry* GetEntry(HTREEITEM item) = 0;
    virtual NavigationEntry* FindEntryByTag(std::u16string_view tag) = 0;
    virtual HTREEITEM FindItemByViewId(int32_t viewId) const = 0;
    /// False when no entry names the view.
    virtual bool SelectView(int32_t viewId) = 0;

    virtual void SetStateIconMode(StateIconMode mode) = 0;
    /// Only in the mode FromViews: asks anew the views of the top-level entry that holds this view, or all
    /// views when no entry names it.
    virtual void RefreshViewState(int32_t viewId) = 0;
    /// Only in the mode FromDescription: reads `viewID` and `state` of each `ApplicationView` element.
    virtual void SetViewStates(std::u16string_view xml) = 0;
    /// The highest state among the top-level entries.
    virtual ViewState GetMaxRootState() const = 0;
    virtual void SetStateIcon(ViewState state, int32_t sharedIconId) = 0;
    virtual void ResetStateIcons() = 0;
};
