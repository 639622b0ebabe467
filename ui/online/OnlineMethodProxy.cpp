#include "ui/online/OnlineMethodProxy.h"

#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "dtm/base/Conversions.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/MethodProxy.h"
#include "ui/framework/areas/IActionArea.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/areas/IToolbarArea.h"
#include "ui/framework/descriptors/IDirectParameterAccess.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/events/BitEnumSetEvent.h"
#include "ui/framework/events/ComboBoxSetEvent.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/IApplicationView.h"
#include "ui/online/OnlineViews.h"
#include "ui/pages/ActionId.h"
#include "ui/pages/PageNotification.h"

namespace {
constexpr int32_t LoopCurrentFixedBit = 0x08;

/// The label is also the answer that the method gets.
struct MethodButton {
    int32_t action;
    std::u16string_view label;
};
constexpr MethodButton Ok{ID_ACTION_OK, u"OK"};
constexpr MethodButton Cancel{ID_ACTION_CANCEL, u"Cancel"};
constexpr MethodButton Next{COnlineMethodProxy::NextAction, u"Next >"};
} // namespace

COnlineMethodProxy::COnlineMethodProxy(IUIController& controller, const PageContext& context)
    : m_controller(controller)
    , m_context(context)
    , m_methodInteraction(context.parameterAccess.As<IMethodInteraction>()) {}

void COnlineMethodProxy::BeginMethod(int32_t returnView, Result result) {
    m_running = true;
    m_returnView = returnView;
    m_result = result;
}

void COnlineMethodProxy::AbortMethod() {
    VARIANT_BOOL canceled = VARIANT_FALSE;
    CheckError(m_methodInteraction->CancelMethod(Bstr(u"").Get(), &canceled));
    m_running = false;
}

void COnlineMethodProxy::OnUpdateUI(int32_t kind, std::u16string_view text) {
    switch (kind) {
    case MethodNotification::DisableButtons:
    case MethodNotification::EnableButtons:
        m_buttonsEnabled = kind == MethodNotification::EnableButtons;
        break;
    case MethodNotification::LastStep:
        m_lastStep = true;
        break;
    case MethodNotification::CheckLoopCurrent:
        m_refreshAllowed = true;
        m_checkLoopCurrent = true;
        break;
    case MethodNotification::ShowPage:
        if (m_running)
            ShowMethodView(text);
        break;
    case MethodNotification::Ended:
        if (m_running)
            EndMethod();
        break;
    default:
        break;
    }
}

void COnlineMethodProxy::ShowMethodView(std::u16string_view page) {
    m_page = CGlobalUtilities::LoadXMLFromString(page);
    m_controller.SetUserLevel(u"PlanningEngineer");
    m_controller.RefreshViews();
    CGlobalUtilities::SetNodeValue(m_page, u"//@viewId", CConversions::int_to_string(METHOD_VIEW_ID));
    const std::u16string text = m_page.xml();
    m_controller.ParseLayout(text);
    m_controller.SetViewData(METHOD_VIEW_ID, text);
    m_controller.ActivateView(METHOD_VIEW_ID);
}

/// What the user enters for a method is no edit that waits to be applied, so it is not marked as one.
void COnlineMethodProxy::UpdateMethodView() const {
    IApplicationView* const view = m_controller.FindView(METHOD_VIEW_ID);
    if (!view)
        return;
    Bstr viewData;
    CheckError(m_context.parameterAccess->GetViewData(m_context.viewMode,
                                                      Bstr(view->GetListOfControls()).Get(), viewData.Out()));
    const auto document = CGlobalUtilities::LoadXMLFromString(viewData.View());
    for (auto control : document.selectNodes(u"//*[@modified='1']"))
        control.setAttribute(u"modified", u"0");
    view->UpdateFromXml(document.xml());
}

void COnlineMethodProxy::EndMethod() {
    m_running = false;
    m_controller.RefreshViews();
    m_controller.ActivateView(m_returnView);

    const bool inLoopTest =
        m_controller.GetActiveViewId() == View::LoopTest && (!m_checkLoopCurrent || IsLoopCurrentFixed());
    m_refreshAllowed = !inLoopTest || m_result == Result::Ok;
    if (m_refreshAllowed)
        m_controller.GetNavigationArea()->Enable(true);
    if (inLoopTest)
        m_controller.FindView(View::LoopTest)
            ->OnNotify(m_result == Result::Ok ? PageNotification::MethodEndedWithOk
                                              : PageNotification::MethodEnded,
                       {});
    m_controller.GetActionArea()->EnableAllButtons(true);
    m_controller.GetToolbarArea()->EnableButton(ID_ACTION_TOGGLE_NAVIGATION, true);
}

bool COnlineMethodProxy::IsLoopCurrentFixed() const {
    const auto* status = m_context.descriptors.GetDescriptor(m_context.viewMode, Transmitter::device_status);
    return status && (CConversions::to_long(status->GetValue()) & LoopCurrentFixedBit) != 0;
}

bool COnlineMethodProxy::OnUIEvent(CUIEventBase& event) {
    const bool addsButtons = event.GetEventType() == EventType::ViewActivated && IsWizard(m_returnView);
    if (addsButtons)
        AddWizardButtons();
    if (m_controller.GetActiveViewId() != METHOD_VIEW_ID)
        return false;
    if (!addsButtons && !Guarded(false, [&] { return TakeEntry(event); }))
        return false;
    UpdateMethodView();
    m_controller.RefreshViews();
    return true;
}

void COnlineMethodProxy::AddWizardButtons() const {
    IActionArea& actions = *m_controller.GetActionArea();
    actions.RemoveAllButtons();
    for (const MethodButton& button : m_lastStep ? std::vector{Ok} : std::vector{Cancel, Next})
        actions.AddButton(button.action, button.label, ButtonPlacement::Right);
    actions.EnableAllButtons(m_buttonsEnabled);
}

bool COnlineMethodProxy::TakeEntry(CUIEventBase& event) const {
    if (const auto* pick = dynamic_cast<CComboBoxSetEvent*>(&event)) {
        const CChoice& choice = pick->GetChoice();
        if (choice.IsEmpty())
            return false;
        WriteParameter(pick->GetTag(), choice.GetTag());
        SetMethodValue(pick->GetTag(), choice.GetTag());
    } else if (const auto* click = dynamic_cast<CActionEvent*>(&event)) {
        Answer(*click);
    } else if (const auto* entry = dynamic_cast<CTextDataSetEvent*>(&event)) {
        if (entry->IsValid()) {
            WriteParameter(entry->GetTag(), entry->GetText());
            SetMethodValue(entry->GetTag(), entry->GetText());
        }
    } else if (const auto* flags = dynamic_cast<CBitEnumSetEvent*>(&event)) {
        SetMethodValue(flags->GetTag(), CConversions::uint_to_string(flags->GetValue()));
    } else {
        return false;
    }
    return true;
}

void COnlineMethodProxy::Answer(const CActionEvent& click) const {
    for (const MethodButton& button : {Ok, Cancel, Next})
        if (button.action == click.GetActionId())
            CGlobalUtilities::SetNodeValue(m_page, u"//@clicked", button.label);
    VARIANT_BOOL accepted = VARIANT_FALSE;
    CheckError(m_methodInteraction->SetMethodResponse(Bstr(m_page.xml()).Get(), &accepted));
}

void COnlineMethodProxy::WriteParameter(std::u16string_view tag, std::u16string_view value) const {
    Bstr ignoredRefusal;
    CheckError(m_context.parameterAccess->SetEngineeringValue(m_context.viewMode, CConversions::to_long(tag),
                                                              Bstr(value).Get(), ignoredRefusal.Out()));
}

void COnlineMethodProxy::SetMethodValue(std::u16string_view tag, std::u16string_view value) const {
    for (const auto& element : m_page.selectNodes(u"//Value"))
        if (element.getAttribute(u"tag") == tag &&
            CGlobalUtilities::SetNodeValue(element, u"./@value", value))
            return;
    CheckError(E_POINTER);
}
