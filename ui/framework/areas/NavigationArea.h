// The tree in the left pane of a control.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/areas/INavigationArea.h"

#include <map>

class IUIController;

/// The control frame owns it and reflects the tree's notifications. The shared icons must be loaded before
/// the window is created.
class CNavigationArea final : public CWindowHandler, public INavigationArea {
public:
    HWND Create(HWND parent);
    void SetUIController(IUIController* controller) { m_controller = controller; }
    /// Only in the mode FromDescription: every entry of the view shows the state.
    void SetItemState(int32_t viewId, ViewState state);

    HWND GetHwnd() const override { return Handle(); }
    void Enable(bool enable) override { EnableWindow(Handle(), enable); }
    void ExpandAll() override;
    void CollapseAll() override;

    NavigationEntry* AddEntry(int32_t viewId, std::u16string_view label, HTREEITEM parent,
                              HTREEITEM insertAfter = TVI_LAST) override;
    bool DeleteEntry(HTREEITEM item) override;
    void DeleteChildren(HTREEITEM item) override;
    void DeleteAllEntries() override;
    NavigationEntry* GetEntry(HTREEITEM item) override;
    NavigationEntry* FindEntryByTag(std::u16string_view tag) override;
    HTREEITEM FindItemByViewId(int32_t viewId) const override;
    bool SelectView(int32_t viewId) override { return Tree().SelectItem(FindItemByViewId(viewId)); }

    void SetStateIconMode(StateIconMode mode) override;
    void RefreshViewState(int32_t viewId) override;
    void SetViewStates(std::u16string_view xml) override;
    ViewState GetMaxRootState() const override;
    void SetStateIcon(ViewState state, int32_t sharedIconId) override;
    void ResetStateIcons() override;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    CTreeViewCtrl Tree() const { return CTreeViewCtrl(Handle()); }
    /// Of TVI_ROOT: the top-level items.
    std::vector<HTREEITEM> ChildrenOf(HTREEITEM item) const;
    /// Stores and shows the highest state of the item's view and all below it, and gives it.
    ViewState Recompute(HTREEITEM item);
    void RecomputeAll();
    /// A state without an icon shows the first image, which is that of the normal state.
    int ImageOf(ViewState state) const;
    void ApplyImageList() const;

    /// In the order in which they were added.
    std::map<HTREEITEM, NavigationEntry> m_entries;
    IUIController* m_controller = nullptr;
    StateIconMode m_mode = StateIconMode::None;
    std::vector<HICON> m_images;
    /// Positions in m_images.
    std::map<ViewState, int> m_imageOfState;
};
