/*
 * Runs the dialogs of a method in one generic view. StartMethod or BeginMethodDialog enters the
 * method, and EnterMethod saves the present state and locks the rest of the control. Notifications
 * then bring each dialog to ShowMethodView, OnUIEvent writes the entries into its document, and
 * Answer sends that document to the DTM on a click. The end notification leads to Restore. Both
 * ways in share m_methodActive; m_dialogSequence tells which end notification counts. Initialize
 * must come before all of this.
 */
#include "ui/framework/MethodProxy.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/windows/Keyboard.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/UserLevel.h"
#include "ui/framework/areas/IActionArea.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/events/BitEnumSetEvent.h"
#include "ui/framework/events/ComboBoxSetEvent.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/IApplicationView.h"

namespace {
// The counterparts of MethodPageShown and MethodEnded for a method that the control has started.
constexpr int32_t STARTED_METHOD_PAGE = 5000;
constexpr int32_t STARTED_METHOD_ENDED = 5001;

/// Lets every user fill in a dialog.
constexpr std::u16string_view DIALOG_USER_LEVEL = u"PlanningEngineer";
} // namespace

void CMethodProxy::Initialize(IUIController* controller, const ComPtr<IUnknown>& dtm) {
    m_controller = controller;
    m_methodInteraction = dtm.As<IMethodInteraction>();
    m_methodActive = false;
}

void CMethodProxy::StartMethod(std::u16string_view method) {
    // A second entry would save the method's own view and user level as the state to go back to.
    if (m_methodActive)
        return;
    VARIANT_BOOL accepted = VARIANT_FALSE;
    CheckError(
        m_methodInteraction->ExecuteMethod(Bstr(m_controlIdentifier).Get(), Bstr(method).Get(), &accepted));
    // Nothing has been hidden or saved yet, so a refusal needs no clean-up.
    if (accepted != VARIANT_TRUE)
        return;
    EnterMethod();
    // An edit model may supply view 0 for the time until the first dialog; else the present view stays.
    m_controller->ActivateView(0);
}

void CMethodProxy::BeginMethodDialog() {
    if (m_methodActive || m_dialogSequence)
        return;
    m_dialogSequence = true;
    EnterMethod();
}

void CMethodProxy::AbortMethod() {
    VARIANT_BOOL cancelled = VARIANT_FALSE;
    CheckError(m_methodInteraction->CancelMethod(Bstr(u"").Get(), &cancelled));
    m_methodActive = false;
}

void CMethodProxy::EnterMethod() {
    m_methodActive = true;
    m_previousView = m_controller->GetActiveViewId();
    // Must be read before HideNavigation below, or it would report the method's own hiding and the
    // tree would never come back.
    m_navigationWasHidden = m_controller->IsNavigationHidden();
    m_previousUserLevel = m_controller->GetUserLevel();
    m_controller->HideNavigation(true);
    EnableActionButtons(false);
    m_controller->HideToolbar(true);
}

void CMethodProxy::Restore() {
    // Comes first, so that the previous view is activated with the user's own level and not with
    // the Observer level that the last answer left.
    SetUserLevel(m_previousUserLevel);
    m_controller->ActivateView(m_previousView);
    // A tree that was already hidden before the method stays hidden.
    m_controller->HideNavigation(m_navigationWasHidden);
    EnableActionButtons(true);
    m_controller->HideToolbar(false);
    FocusView(m_previousView);
}

bool CMethodProxy::OnUpdateUI(int32_t kind, std::u16string_view text) {
    // The four page and end kinds are claimed even when they lead to nothing, so the caller does
    // not treat them as its own.
    switch (kind) {
    case STARTED_METHOD_PAGE:
        if (m_methodActive)
            ShowMethodView(text);
        return true;
    case STARTED_METHOD_ENDED:
        // A sequence begun by BeginMethodDialog ends with MethodEnded, so this kind must not end
        // it.
        if (m_methodActive && !m_dialogSequence) {
            m_methodActive = false;
            Restore();
        }
        return true;
    case MethodPageShown:
        if (m_dialogSequence)
            ShowMethodView(text);
        return true;
    case MethodEnded:
        if (m_methodActive && m_dialogSequence) {
            Restore();
            m_methodActive = false;
            m_dialogSequence = false;
        }
        return true;
    case UpdatersRan:
        // Without a method this is left to the caller.
        return m_methodActive;
    default:
        return false;
    }
}

bool CMethodProxy::ShowMethodView(std::u16string_view dialog) {
    // The new document is kept even when no method runs, so HasDialogButtons and SetDialogValue
    // work on the latest one.
    m_dialog = CGlobalUtilities::LoadXMLFromString(dialog);
    if (!m_methodActive)
        return false;
    // Lifts the Observer level that Answer set for the previous dialog.
    SetUserLevel(DIALOG_USER_LEVEL);
    // Layout, data and activation must all name the same view, so an id of 12 in the document
    // becomes 999999 before its text is taken.
    CGlobalUtilities::SetNodeValue(m_dialog, u"//@viewId", CConversions::int_to_string(METHOD_VIEW_ID));
    const auto text = m_dialog.xml();
    // The layout creates the view. SetViewData before it would find no registered view for the
    // first dialog, and the data would be lost.
    m_controller->ParseLayout(text);
    m_controller->SetViewData(METHOD_VIEW_ID, text);
    m_controller->ActivateView(METHOD_VIEW_ID);
    FocusView(METHOD_VIEW_ID);
    return true;
}

bool CMethodProxy::OnUIEvent(CUIEventBase& event) {
    // Even during a method, events from another view, such as view 0, are not the proxy's.
    if (!m_controller || m_controller->GetActiveViewId() != METHOD_VIEW_ID)
        return false;
    // An entry that cannot be stored still counts as handled: the edit model would write it to a parameter.
    return Guarded(true, [&] {
        if (const auto* click = dynamic_cast<CActionEvent*>(&event)) {
            Answer(*click);
        } else if (const auto* entry = dynamic_cast<CTextDataSetEvent*>(&event)) {
            // An invalid text is dropped but still counts as handled, so the document keeps its
            // last value.
            if (entry->IsValid())
                SetDialogValue(entry->GetTag(), entry->GetText());
        } else if (const auto* flags = dynamic_cast<CBitEnumSetEvent*>(&event)) {
            // The whole set goes in as one number: flags 1 and 4 give 5.
            SetDialogValue(flags->GetTag(), CConversions::uint_to_string(flags->GetValue()));
        } else if (const auto* pick = dynamic_cast<CComboBoxSetEvent*>(&event);
                   pick && !pick->GetChoice().IsEmpty()) {
            SetDialogValue(pick->GetTag(), pick->GetChoice().GetTag());
        } else {
            // A combo box event with an empty choice ends here too and is passed on as not
            // handled.
            return false;
        }
        return true;
    });
}

void CMethodProxy::Answer(const CActionEvent& click) {
    // The dialog is read-only until the DTM sends the next one.
    SetUserLevel(UserLevel::Observer);
    // The button's tag joins the entries already in the document, so a single call carries both.
    CGlobalUtilities::SetNodeValue(m_dialog, u"//@clicked", click.GetTag());
    VARIANT_BOOL accepted = VARIANT_FALSE;
    CheckError(m_methodInteraction->SetMethodResponse(Bstr(m_dialog.xml()).Get(), &accepted));
}

void CMethodProxy::SetDialogValue(std::u16string_view tag, std::u16string_view value) {
    // Stops at the first element with this tag that takes the value. Later duplicates stay as they
    // are, and an unknown tag changes nothing.
    for (const auto& element : m_dialog.selectNodes(u"//Value"))
        if (element.getAttribute(u"tag") == tag &&
            CGlobalUtilities::SetNodeValue(element, u"./@value", value))
            return;
}

bool CMethodProxy::HasDialogButtons() const {
    // The document is empty until the first dialog arrives, so it is tested before the query.
    return m_dialog && m_dialog.selectSingleNode(u"//FdtButtonControl");
}

void CMethodProxy::FocusView(int32_t viewId) const {
    // When no view was shown before the method, the saved id is NO_VIEW; nothing is found and the
    // focus stays where it is.
    if (const auto* view = m_controller->FindView(viewId))
        SetFocus(view->GetHwnd());
}

void CMethodProxy::SetUserLevel(std::u16string_view userLevel) const {
    m_controller->SetUserLevel(userLevel);
    // Also brings the controls up to date when the level is the one already set, which the
    // controller does not count as a change.
    m_controller->RefreshViews();
}

void CMethodProxy::EnableActionButtons(bool enable) const {
    if (auto* actions = m_controller->GetActionArea())
        actions->EnableAllButtons(enable);
}
