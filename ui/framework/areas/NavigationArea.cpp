#include "ui/framework/areas/NavigationArea.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/IApplicationView.h"

#include <algorithm>

namespace {
/// In the order of ViewState.
constexpr int32_t STATE_ICONS[] = {
    SharedIcon::Normal, SharedIcon::NotAvailable, SharedIcon::Refreshing,    SharedIcon::Modified,
    SharedIcon::Error,  SharedIcon::DeviceGood,   SharedIcon::DeviceWarning, SharedIcon::DeviceFailure};
} // namespace

HWND CNavigationArea::Create(HWND parent) {
    return CWindowHandler::Create(parent, {.windowClass = WindowClass::TreeView,
                                           .style = WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES |
                                                    TVS_LINESATROOT | TVS_SHOWSELALWAYS});
}

// A right click needs no handler: the tree selects the item under the mouse by itself.
bool CNavigationArea::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM lParam, LRESULT& result) {
    switch (message) {
    case WM_CREATE:
        ResetStateIcons();
        return false;
    case WM_DESTROY:
        m_entries.clear();
        return false;
    case WM_USER:
        result = 1;
        return true;
    case OCM_NOTIFY:
        if (ParameterAs<NMHDR>(lParam).code != TVN_SELCHANGED)
            return false;
        if (const auto* entry = GetEntry(ParameterAs<NMTREEVIEW>(lParam).itemNew); entry && m_controller)
            m_controller->ActivateView(entry->viewId);
        return true;
    default:
        return false;
    }
}

void CNavigationArea::ExpandAll() {
    for (const auto& [item, entry] : m_entries)
        Tree().Expand(item);
    Tree().EnsureVisible(Tree().GetSelectedItem());
}

void CNavigationArea::CollapseAll() {
    for (const auto& [item, entry] : m_entries)
        Tree().Collapse(item);
}

NavigationEntry* CNavigationArea::AddEntry(int32_t viewId, std::u16string_view label, HTREEITEM parent,
                                           HTREEITEM insertAfter) {
    const HTREEITEM item = Tree().InsertItem(label, ImageOf(ViewState::Normal), parent, insertAfter);
    return item ? &(m_entries[item] = {.viewId = viewId, .item = item}) : nullptr;
}

bool CNavigationArea::DeleteEntry(HTREEITEM item) {
    if (Tree().GetChildItem(item) || m_entries.erase(item) == 0)
        return false;
    return Tree().DeleteItem(item);
}

void CNavigationArea::DeleteChildren(HTREEITEM item) {
    for (const HTREEITEM child : ChildrenOf(item)) {
        DeleteChildren(child);
        DeleteEntry(child);
    }
}

void CNavigationArea::DeleteAllEntries() {
    m_entries.clear();
    Tree().DeleteAllItems();
}

NavigationEntry* CNavigationArea::GetEntry(HTREEITEM item) {
    const auto found = m_entries.find(item);
    return found == m_entries.end() ? nullptr : &found->second;
}

NavigationEntry* CNavigationArea::FindEntryByTag(std::u16string_view tag) {
    for (auto& [item, entry] : m_entries)
        if (entry.tag == tag)
            return &entry;
    return nullptr;
}

HTREEITEM CNavigationArea::FindItemByViewId(int32_t viewId) const {
    for (const auto& [item, entry] : m_entries)
        if (entry.viewId == viewId)
            return item;
    return nullptr;
}

std::vector<HTREEITEM> CNavigationArea::ChildrenOf(HTREEITEM item) const {
    std::vector<HTREEITEM> children;
    for (HTREEITEM child = item ? Tree().GetChildItem(item) : Tree().GetRootItem(); child;
         child = Tree().GetNextSiblingItem(child))
        children.push_back(child);
    return children;
}

void CNavigationArea::SetStateIconMode(StateIconMode mode) {
    if (std::exchange(m_mode, mode) == mode)
        return;
    ApplyImageList();
    if (mode == StateIconMode::FromViews)
        return RecomputeAll();
    for (const auto& [item, entry] : m_entries)
        Tree().SetItemImage(item, ImageOf(ViewState::Normal));
}

void CNavigationArea::RefreshViewState(int32_t viewId) {
    if (m_mode != StateIconMode::FromViews)
        return;
    HTREEITEM item = FindItemByViewId(viewId);
    if (!item)
        return RecomputeAll();
    while (const HTREEITEM parent = Tree().GetParentItem(item))
        item = parent;
    Recompute(item);
}

void CNavigationArea::RecomputeAll() {
    for (const HTREEITEM item : ChildrenOf(TVI_ROOT))
        Recompute(item);
}

ViewState CNavigationArea::Recompute(HTREEITEM item) {
    NavigationEntry* const entry = GetEntry(item);
    if (!entry)
        return ViewState::Normal;
    const auto* view = m_controller ? m_controller->FindView(entry->viewId) : nullptr;
    entry->state = view ? view->GetViewState() : ViewState::Normal;
    for (const HTREEITEM child : ChildrenOf(item))
        entry->state = WorseOf(entry->state, Recompute(child));
    Tree().SetItemImage(item, ImageOf(entry->state));
    return entry->state;
}

void CNavigationArea::SetViewStates(std::u16string_view xml) {
    const auto document = CGlobalUtilities::LoadXMLFromString(xml);
    if (!document)
        return;
    for (const auto& view : document.selectNodes(u"//ApplicationView")) {
        const auto number = [&](std::u16string_view name) {
            return CConversions::to_long(view.getAttribute(name).value_or(u""));
        };
        Guarded([&] { SetItemState(number(u"viewID"), static_cast<ViewState>(number(u"state"))); });
    }
}

void CNavigationArea::SetItemState(int32_t viewId, ViewState state) {
    if (m_mode != StateIconMode::FromDescription)
        return;
    for (auto& [item, entry] : m_entries) {
        if (entry.viewId == viewId) {
            entry.state = state;
            Tree().SetItemImage(item, ImageOf(state));
        }
    }
}

ViewState CNavigationArea::GetMaxRootState() const {
    ViewState highest = ViewState::Normal;
    for (const auto& [item, entry] : m_entries)
        if (!Tree().GetParentItem(item))
            highest = std::max(highest, entry.state);
    return highest;
}

void CNavigationArea::SetStateIcon(ViewState state, int32_t sharedIconId) {
    const auto position = state == ViewState::Normal ? 0 : m_images.size();
    m_images.resize(std::max(m_images.size(), position + 1));
    m_images[position] = CSharedIcons::GetIcon(sharedIconId);
    m_imageOfState[state] = static_cast<int>(position);
    ApplyImageList();
}

void CNavigationArea::ResetStateIcons() {
    m_images.clear();
    m_imageOfState.clear();
    for (int32_t state = 0; state < std::ssize(STATE_ICONS); ++state)
        SetStateIcon(static_cast<ViewState>(state), STATE_ICONS[state]);
}

int CNavigationArea::ImageOf(ViewState state) const {
    const auto found = m_imageOfState.find(state);
    return found == m_imageOfState.end() ? 0 : found->second;
}

void CNavigationArea::ApplyImageList() const {
    const bool shown = m_mode == StateIconMode::FromDescription || m_mode == StateIconMode::FromViews;
    Tree().SetImageList(shown ? m_images : std::vector<HICON>());
}
