#include "ui/framework/views/TabbedControl.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/TabControl.h"

namespace {
constexpr LONG FRAME_MARGIN = 3;
constexpr LONG GAP_BESIDE_TABS = 5;

void PutAway(HWND page) {
    EnableWindow(page, false);
    ShowWindow(page, SW_HIDE);
}
} // namespace

bool CTabbedControl::AddPage(std::u16string_view label, std::unique_ptr<IApplicationView>&& page) {
    if (!page || CTabCtrl(Handle()).AddItem(label) < 0)
        return false;
    PutAway(page->GetHwnd());
    m_pages.push_back(std::move(page));
    if (m_pages.size() == 1)
        SelectPage(0);
    return true;
}

bool CTabbedControl::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM lParam,
                                          LRESULT& /*result*/) {
    if (message == WM_WINDOWPOSCHANGED)
        PlaceCurrentPage();
    if (message != OCM_NOTIFY || ParameterAs<NMHDR>(lParam).code != TCN_SELCHANGE)
        return false;
    IApplicationView* const oldPage = m_currentPage;
    SelectPage(CTabCtrl(Handle()).GetCurSel());
    m_handler.OnTabChanged(m_currentPage, oldPage);
    return true;
}

void CTabbedControl::SelectPage(int index) {
    if (index < 0 || index >= std::ssize(m_pages) || m_pages[index].get() == m_currentPage)
        return;
    const HWND oldWindow = m_currentPage ? m_currentPage->GetHwnd() : nullptr;
    const bool hadFocus = oldWindow && (GetFocus() == oldWindow || IsChild(oldWindow, GetFocus()));
    PutAway(oldWindow);

    m_currentPage = m_pages[index].get();
    const HWND window = m_currentPage->GetHwnd();
    CTabCtrl(Handle()).SetCurSel(index);
    EnableWindow(window, true);
    ShowWindow(window, SW_SHOW);
    if (hadFocus) {
        const HWND firstStop = GetNextDlgTabItem(window, nullptr, TabDirection::Forward);
        SetFocus(firstStop ? firstStop : Handle());
    }
    PlaceCurrentPage();
}

RECT CTabbedControl::GetDisplayRect() const {
    const CTabCtrl tabs(Handle());
    const DWORD style = GetWindowStyle(Handle());
    const bool vertical = style & TCS_VERTICAL;
    const RECT tab = tabs.GetItemRect(0);
    const LONG rows = (vertical ? tab.Width() : tab.Height()) * tabs.GetRowCount() + GAP_BESIDE_TABS;

    RECT margins = {FRAME_MARGIN, FRAME_MARGIN, FRAME_MARGIN, FRAME_MARGIN};
    if (vertical)
        (style & TCS_RIGHT ? margins.right : margins.left) = rows;
    else
        (style & TCS_BOTTOM ? margins.bottom : margins.top) = rows;
    const RECT client = GetClientRect(Handle());
    return {margins.left, margins.top, client.right - margins.right, client.bottom - margins.bottom};
}

void CTabbedControl::PlaceCurrentPage() const {
    if (!m_currentPage || GetClientRect(Handle()).IsEmpty())
        return;
    const HWND window = m_currentPage->GetHwnd();
    MoveWindow(window, GetDisplayRect());
    PlaceWindowAfter(window, Handle());
    ShowWindow(window, SW_SHOW);
}
