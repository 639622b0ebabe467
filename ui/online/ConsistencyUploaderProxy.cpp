#include "ui/online/ConsistencyUploaderProxy.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/NotificationKind.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/areas/IStatusArea.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/online/ConsistencyView.h"
#include "ui/online/EditModel.h"
#include "ui/online/OnlineViews.h"

bool CConsistencyUploaderProxy::IsNeeded(std::u16string_view item) const {
    const std::u16string answer = m_model.GetItem(item).Text();
    return answer.empty() || CConversions::to_bool(answer);
}

bool CConsistencyUploaderProxy::RunStartupChecks() {
    const bool identityCheckNeeded = IsNeeded(DtmItem::IsIdentityCheckNeeded);
    m_uploadNeeded = IsNeeded(DtmItem::IsConsistencyUploadNeeded);
    if (!identityCheckNeeded && !m_uploadNeeded) {
        RestoreUserInterface();
        return false;
    }
    if (!m_model.IsOnline() || !m_model.ManageEditSession(EditSessionAction::Refresh)) {
        RestoreUserInterface();
        m_model.ShowWarning(u"ONLINEUI_CANNOT_READ_DEVICE");
        return true;
    }
    m_state = State::Waiting;
    IUIController& controller = m_model.Controller();
    controller.GetNavigationArea()->Enable(false);
    controller.HideToolbar(true);
    ProgressView().SetText(m_model.GetText(u"ONLINEUI_WAITING_FOR_DEVICE"));
    controller.ActivateView(View::Consistency);
    return true;
}

bool CConsistencyUploaderProxy::OnUpdateUI(int32_t kind, std::u16string_view text) {
    switch (kind) {
    case IdentityCheckStarted:
        m_state = State::Running;
        ShowStep(u"Checking device type identity. Please wait...");
        return true;
    case IdentityCheckEnded:
        OnIdentityCheckEnded(text);
        return true;
    case ConsistencyRunStarted:
        if (m_state == State::Idle)
            m_state = State::Waiting;
        ShowStep(u"Uploading parameters. Please wait...");
        return true;
    case ConsistencyProgress:
        m_state = State::Running;
        ProgressView().SetProgress(static_cast<int>(CGlobalUtilities::ToULong(text)));
        return true;
    case ConsistencyRunEnded:
        OnUploadEnded(text);
        return true;
    case UploadEnded:
        // An upload of the frame has read everything, and the DTM will skip the checks.
        if (text == TransferResult::Success) {
            m_failed = false;
            AbandonStartupChecks();
        }
        return false;
    case UpdatersRan:
        return m_state != State::Idle;
    default:
        return false;
    }
}

void CConsistencyUploaderProxy::OnIdentityCheckEnded(std::u16string_view result) {
    // The DTM itself tells the user of a wrong device, or of none.
    if (result == IdentityResult::Other) {
        NoteOutcome(false);
        return;
    }
    if (m_startingUp && !m_uploadNeeded)
        return FinishCheck();
    m_state = State::Waiting;
    // After a reconnect no upload follows until something is requested.
    m_model.ShowOpenRefusal();
}

void CConsistencyUploaderProxy::OnUploadEnded(std::u16string_view result) {
    const bool success = result == ConsistencyResult::Success;
    if (success)
        ProgressView().SetText(m_model.GetText(u"ONLINE_CONSISTENCY_SUCCESS"));
    if (!NoteOutcome(success) || result != ConsistencyResult::Error)
        return;
    m_model.ShowWarning(u"ERROR_CREATING_ONLINE_CONSISTENCY");
    // Like any request this one has the checks run first; online it does nothing else.
    if (m_model.IsOpen())
        m_model.ManageEditSession(EditSessionAction::AuditEvent,
                                  m_model.GetText(u"ERROR_CREATING_ONLINE_CONSISTENCY"));
}

bool CConsistencyUploaderProxy::NoteOutcome(bool success) {
    const bool failedBefore = std::exchange(m_failed, !success);
    if (m_failed)
        m_model.DropWaitingReads(); // each would start the checks again
    // The user has been told, and has the pages: further attempts do not disturb.
    if (failedBefore) {
        m_state = State::Idle;
        m_model.ShowOpenRefusal();
    } else {
        FinishCheck();
    }
    return !failedBefore;
}

void CConsistencyUploaderProxy::AbandonStartupChecks() {
    if (m_startingUp && m_state != State::Idle)
        FinishCheck();
}

void CConsistencyUploaderProxy::FinishCheck() {
    m_state = State::Idle;
    if (m_startingUp)
        RestoreUserInterface();
    else
        m_model.ShowOpenRefusal();
}

void CConsistencyUploaderProxy::RestoreUserInterface() {
    m_startingUp = false;
    IUIController& controller = m_model.Controller();
    INavigationArea& navigation = *controller.GetNavigationArea();
    controller.HideNavigation(false);
    controller.HideToolbar(false);
    m_model.ResetNavigationTreeButton();
    navigation.Enable(true);
    m_model.ShowOpenRefusal();
    controller.SetNotifyAllViews(true);
    navigation.CollapseAll();

    const CTreeViewCtrl tree(navigation.GetHwnd());
    const NavigationEntry* first = navigation.GetEntry(tree.GetRootItem());
    if (!first)
        return;
    // Selecting activates the view only when the selection changes.
    if (tree.GetSelectedItem() == first->item)
        controller.ActivateView(first->viewId);
    else
        tree.SelectItem(first->item);
}

void CConsistencyUploaderProxy::ShowStep(std::u16string_view text) const {
    m_model.Controller().GetStatusArea()->SetMessageText(text);
    ProgressView().SetText(text);
}

CConsistencyView& CConsistencyUploaderProxy::ProgressView() const {
    return *m_model.FindPage<CConsistencyView>(View::Consistency);
}
