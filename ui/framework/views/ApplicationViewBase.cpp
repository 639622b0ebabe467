/*
 * Holds a page's controls and passes data, state and tooltips between them, the window and the
 * controller. Incoming XML is spread over the controls by tag, and their states are condensed into
 * one view state, which the controller hears of only when it changes. Deactivation, the
 * destruction of the window and that of the object all end the tooltips through the same function,
 * so it can run more than once for a view.
 */
#include "ui/framework/views/ApplicationViewBase.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/controls/ScrollView.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/controls/ILayoutItem.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/ToolTipManager.h"

#include <algorithm>

namespace {
/// Balloons came with version 5 of the system's browser.
ToolTipStyle ToolTipStyleOfSystem() {
    const int32_t majorVersion = ValueOr(0, [] {
        const auto version = CGlobalUtilities::ReadRegistryString(
            HKEY_LOCAL_MACHINE, u"SOFTWARE\\Microsoft\\Internet Explorer", u"Version");
        // Only the part before the first dot counts: "9.11" gives 9 and so balloons. A missing or
        // unreadable version counts as 0 and gives plain tooltips.
        return version.empty() ? 0 : CConversions::to_long(version.substr(0, version.find(u'.')));
    });
    return majorVersion >= 5 ? ToolTipStyle::Balloon : ToolTipStyle::Plain;
}

ViewState ToViewState(ControlState state) {
    switch (state) {
    case ControlState::Modified:
        return ViewState::Modified;
    case ControlState::Refreshing:
        return ViewState::Refreshing;
    case ControlState::NotAvailable:
        return ViewState::NotAvailable;
    case ControlState::Error:
        return ViewState::Error;
    case ControlState::Normal:
        break;
    }
    return ViewState::Normal;
}
} // namespace

CApplicationViewBase::~CApplicationViewBase() {
    StopToolTips();
    DestroyControls();
}

bool CApplicationViewBase::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM lParam,
                                                LRESULT& result) {
    switch (message) {
    case WM_INITDIALOG:
        OnInitDialog();
        return true;
    case WM_HELP:
        result = 1;
        if (m_controller)
            m_controller->HelpRequested(m_viewId, ParameterAs<HELPINFO>(lParam).dwContextId);
        return true;
    case WM_DESTROY:
        StopToolTips();
        // The message is not claimed, so that a derived view can still handle it.
        return false;
    default:
        return false;
    }
}

void CApplicationViewBase::OnInitDialog() { m_toolTip.SetStyle(ToolTipStyleOfSystem()); }

void CApplicationViewBase::Activate() {
    m_active = true;
    CToolTipManager::RegisterTool(Handle(), m_toolTip);
}

void CApplicationViewBase::StopToolTips() {
    CToolTipManager::UnregisterTool(m_toolTip);
    m_active = false;
}

bool CApplicationViewBase::AddControl(std::unique_ptr<IFdtControl>&& control) {
    IFdtControl* const added = control.get();
    if (!added || !m_controls.try_emplace(added->GetControlId(), std::move(control)).second)
        return false;
    // A failure in the layout is logged, but the control stays in the view and the call still
    // succeeds.
    if (m_layoutManager)
        Guarded([&] { m_layoutManager->AddItem(dynamic_cast<ILayoutItem*>(added)); });
    added->SetViewId(m_viewId);
    return true;
}

// The objects live until the loop ends, so DestroyControl has been called on each control before
// the first one is deleted.
void CApplicationViewBase::DestroyControls() {
    // Taken out first: a control may still call the view while it goes.
    for (const auto& [id, control] : std::exchange(m_controls, {}))
        Guarded([&going = *control] { going.DestroyControl(); });
}

// If several controls share a tag, the one with the lowest id is found.
IFdtControl* CApplicationViewBase::FindControlByTag(std::u16string_view tag) const {
    for (const auto& [id, control] : m_controls)
        if (control->GetTag() == tag)
            return control.get();
    return nullptr;
}

IFdtControl* CApplicationViewBase::FindControlById(int32_t controlId) const {
    const auto found = m_controls.find(controlId);
    return found == m_controls.end() ? nullptr : found->second.get();
}

void CApplicationViewBase::UpdateFromXml(std::u16string_view viewData) {
    const auto document = CGlobalUtilities::LoadXMLFromString(viewData);
    if (!document)
        return;
    // When a tag occurs twice, the first element in the document wins. The loop below goes through
    // the controls and not the elements, so several controls with the same tag all receive its
    // data, and a control without data is left alone.
    std::map<std::u16string, IXMLDOMNode> firstByTag;
    for (const auto& data : document.selectNodes(u"//ControlData"))
        if (const auto tag = data.getAttribute(u"tag"))
            firstByTag.try_emplace(*tag, data);

    for (const auto& [id, control] : m_controls)
        if (const auto data = firstByTag.find(control->GetTag()); data != firstByTag.end())
            Guarded([&updated = *control, &data] { updated.UpdateFromXml(data->second); });
}

std::u16string CApplicationViewBase::GetListOfControls() const {
    const auto document = IXMLDOMDocument2::Create();
    auto list = document.appendChild(document.createElement(u"ListOfControls"));
    list.setAttribute(u"id", CConversions::int_to_string(m_viewId));
    for (const auto& [id, control] : m_controls)
        list.appendChild(document.createElement(u"Control")).setAttribute(u"tag", control->GetTag());
    return document.xml();
}

void CApplicationViewBase::UpdateViewState() {
    if (!m_controller)
        return;
    // The greatest enumerator wins, so the order in which ControlState declares its values is
    // their order of precedence. A view without controls is Normal.
    ControlState highest = ControlState::Normal;
    for (const auto& [id, control] : m_controls)
        highest = std::max(highest, control->GetState());
    // The new state is stored before the controller hears of it, so GetViewState already gives it
    // during the call.
    if (const ViewState state = ToViewState(highest); std::exchange(m_state, state) != state)
        m_controller->ViewStateChanged(m_viewId);
}

void CApplicationViewBase::RefreshEnabled() {
    for (const auto& [id, control] : m_controls)
        control->RefreshEnabled();
}

// Controls added earlier are not passed on to the manager, so it has to be set before the first
// AddControl.
void CApplicationViewBase::SetLayoutManager(std::unique_ptr<ILayoutManager> layoutManager) {
    m_layoutManager = std::move(layoutManager);
}

void CApplicationViewBase::SetContentSize(SIZE size) { CScrollView(Handle()).SetContentSize(size); }
