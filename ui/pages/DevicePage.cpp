#include "ui/pages/DevicePage.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "platform/windows/WindowFunctions.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/controls/displays/FdtButtonControl.h"
#include "ui/framework/descriptors/IDirectParameterAccess.h"
#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/pages/DtmServices.h"
#include "ui/pages/IRecordingView.h"

#include <stdexcept>

bool CDevicePage::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    return CApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result) ||
           ReflectNotifications(message, wParam, lParam, result);
}

void CDevicePage::OnInitDialog() {
    CApplicationViewBase::OnInitDialog();
    BindControls();
    // The page scrolls when it is shown smaller than its template.
    const RECT client = GetClientRect(Handle());
    SetContentSize({client.right, client.bottom});
}

CFdtButtonControl& CDevicePage::BindButton(int id, ActionId action) {
    auto button = std::make_unique<CFdtButtonControl>(++m_lastControlId, this, GetUIController());
    button->AttachToDialogItems(DlgItem(id));
    button->SetActionId(action);
    CFdtButtonControl& bound = *button;
    AddControl(std::move(button));
    return bound;
}

std::u16string CDevicePage::TagOf(ParameterId parameter) {
    return CGlobalUtilities::ULongToString(static_cast<uint32_t>(parameter));
}

HWND CDevicePage::DlgItem(int id) const { return id == 0 ? nullptr : GetDlgItem(Handle(), id); }

void CDevicePage::ShowItem(int id, bool shown) const { ShowWindow(DlgItem(id), shown ? SW_SHOW : SW_HIDE); }

std::u16string CDevicePage::GetText(std::u16string_view key) const { return m_context.texts.GetText(key); }

void CDevicePage::SetCaption(int id, std::u16string_view key) const {
    SetWindowText(DlgItem(id), GetText(key));
}

std::u16string CDevicePage::NotAvailableText() const {
    return m_context.texts.GetTextById(TextId::ValueNotAvailable);
}

std::u16string CDevicePage::GetViewData() const {
    Bstr viewData;
    CheckError(m_context.parameterAccess->GetViewData(m_context.viewMode, Bstr(GetListOfControls()).Get(),
                                                      viewData.Out()));
    return viewData.Text();
}

const IParameterDescription& CDevicePage::Describe(ParameterId parameter) const {
    const IParameterDescription* description =
        m_context.descriptors.GetDescriptor(m_context.viewMode, parameter);
    if (!description)
        throw std::invalid_argument("No descriptor for parameter " + std::to_string(parameter));
    return *description;
}

bool CDevicePage::IsLinear(ParameterId transferFunction) const {
    return ValueOf(transferFunction) == CConversions::int_to_string(Transmitter::Linear);
}

Variant CDevicePage::GetDtmItem(std::u16string_view name) const {
    return ::GetDtmItem(m_context.parameterAccess, name);
}

void CDevicePage::SetDtmItem(std::u16string_view name, const Variant& value) const {
    VARIANT_BOOL taken = VARIANT_FALSE;
    CheckError(
        m_context.parameterAccess.As<IDTMBaseServices>()->SetItem(Bstr(name).Get(), value.Get(), &taken));
}

bool CDevicePage::MayGoOn(std::u16string_view titleKey, std::u16string_view question) const {
    const HWND window = Handle();
    return !GetUIController()->IsPrivateDialogEnabled() ||
           (AskToGoOn(m_context.parameterAccess, GetText(titleKey), question) == UserAnswer::Ok &&
            IsWindow(window));
}

bool CDevicePage::IsActiveView() const {
    const IUIController& controller = *GetUIController();
    return controller.FindView(controller.GetActiveViewId()) == this;
}

bool CDevicePage::IsTrendRecording() const {
    const auto* trend = dynamic_cast<const IRecordingView*>(GetUIController()->FindView(View::Trend));
    return trend && trend->IsRecording();
}

void CDevicePage::NotifyView(View::Id view, int32_t kind, std::u16string_view text) const {
    if (IApplicationView* page = GetUIController()->FindView(view))
        page->OnNotify(kind, text);
}
