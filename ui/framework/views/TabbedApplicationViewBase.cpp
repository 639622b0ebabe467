#include "ui/framework/views/TabbedApplicationViewBase.h"

#include "ui/framework/IUIController.h"
#include "ui/framework/events/ViewActivatedEvent.h"

namespace {
constexpr DialogTemplate TabbedViewDialog{.id = 570, .size = {230, 131}, .exStyle = WS_EX_CONTROLPARENT};
}

HWND CTabbedApplicationViewBase::Create(HWND parent) { return CreateDialog(parent, TabbedViewDialog); }

bool CTabbedApplicationViewBase::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM /*lParam*/,
                                                      LRESULT& /*result*/) {
    switch (message) {
    case WM_INITDIALOG:
        m_tabs.Create(Handle(), {.windowClass = WindowClass::TabControl,
                                 .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                                 .rect = GetClientRect(Handle())});
        return true;
    case WM_SIZE:
        MoveWindow(m_tabs.Handle(), GetClientRect(Handle()));
        return true;
    default:
        return false;
    }
}

void CTabbedApplicationViewBase::Activate() {
    m_active = true;
    OnTabChanged(m_tabs.GetCurrentPage(), nullptr);
}

void CTabbedApplicationViewBase::Deactivate() {
    m_active = false;
    OnTabChanged(nullptr, m_tabs.GetCurrentPage());
}

void CTabbedApplicationViewBase::OnTabChanged(IApplicationView* newPage, IApplicationView* oldPage) {
    if (oldPage)
        oldPage->Deactivate();
    if (!newPage)
        return;
    newPage->Activate();
    CViewActivatedEvent activated(newPage->GetViewId());
    if (m_controller)
        m_controller->FireEvent(activated);
}

void CTabbedApplicationViewBase::RefreshEnabled() {
    for (const auto& page : m_tabs.GetPages())
        page->RefreshEnabled();
}

void CTabbedApplicationViewBase::UpdateFromXml(std::u16string_view viewData) {
    if (auto* page = m_tabs.GetCurrentPage())
        page->UpdateFromXml(viewData);
}

void CTabbedApplicationViewBase::OnNotify(int32_t kind, std::u16string_view text) {
    if (auto* page = m_tabs.GetCurrentPage())
        page->OnNotify(kind, text);
}

std::u16string CTabbedApplicationViewBase::GetListOfControls() const {
    const auto* page = m_tabs.GetCurrentPage();
    return page ? page->GetListOfControls() : u"<ListOfControls/>";
}
