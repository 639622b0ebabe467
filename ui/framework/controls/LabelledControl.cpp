#include "ui/framework/controls/LabelledControl.h"

#include "platform/com/Variant.h"
#include "platform/xml/Dom.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/validators/ValidatorFactory.h"

CLabelledControl::CLabelledControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                                   IconTooltip iconTooltip, const Geometry& geometry)
    : CFdtControlBase(controlId, view, controller, geometry)
    , m_iconTooltip(iconTooltip) {}

CLabelledControl::~CLabelledControl() {
    if (!IsAttached()) {
        DestroyWindow(m_label);
        DestroyWindow(m_icon);
    }
}

RECT CLabelledControl::CreateLabelAndIcon(LabelStyle style) {
    const Geometry& geometry = GetGeometry();
    const RECT labelRect = MakeRect({0, 0}, geometry.label);
    const RECT iconRect = MakeRect({labelRect.right, 0}, CSharedIcons::ICON_SIZE);
    m_label = CreateWindowEx(GetViewWindow(), {.windowClass = WindowClass::Static,
                                               .style = WS_CHILD | WS_VISIBLE | static_cast<DWORD>(style),
                                               .rect = labelRect});
    m_icon = CreateWindowEx(GetViewWindow(), {.windowClass = WindowClass::Static,
                                              .style = WS_CHILD | WS_VISIBLE | SS_ICON | SS_NOTIFY,
                                              .rect = iconRect});
    SetStateIcon(m_icon, ControlState::Normal);
    return MakeRect({iconRect.right + geometry.gapIconToControl, 0}, geometry.control);
}

void CLabelledControl::AttachLabelAndIcon(HWND label, HWND icon, LabelStyle style) {
    SetAttached();
    m_label = label;
    m_icon = icon;
    ModifyStyle(m_label, 0, static_cast<DWORD>(style));
    ModifyStyle(m_icon, 0, SS_NOTIFY);
}

void CLabelledControl::UpdateFromXml(const IXMLDOMNode& controlData) {
    const auto blocked = BlockEvents();
    ApplyControlData(controlData);
    UpdateStateIcon();
}

void CLabelledControl::ReadLabel(const IXMLDOMNode& controlData) {
    if (const auto label = controlData.getAttribute(u"label"))
        SetLabel(*label);
}

void CLabelledControl::ReadAvailable(const IXMLDOMNode& controlData) {
    m_available = controlData.getAttribute(u"available") != u"0";
}

void CLabelledControl::ReadModified(const IXMLDOMNode& controlData) {
    m_modified = controlData.getAttribute(u"modified") == u"1";
}

void CLabelledControl::ReadRefreshing(const IXMLDOMNode& controlData) {
    m_refreshing = controlData.getAttribute(u"refreshing") == u"1";
}

void CLabelledControl::ReadSemanticError(const IXMLDOMNode& controlData, std::u16string_view attribute) {
    if (const auto text = controlData.getAttribute(attribute))
        SetSemanticError(*text);
    else
        ClearSemanticError();
}

void CLabelledControl::ReadValidator(const IXMLDOMNode& controlData) {
    SetValidator(CValidatorFactory::Instance().CreateValidator(controlData));
}

Variant CLabelledControl::GetValueToValidate() const { return {}; }

bool CLabelledControl::Validate() {
    const bool valid = !m_validator || m_validator->Validate(GetValueToValidate());
    m_validationError = valid ? u"" : m_validator->GetErrorText();
    return valid;
}

void CLabelledControl::Send(CControlEvent& event) {
    if (CanSend()) {
        const std::weak_ptr<void> lifetime = m_lifetime;
        GetController()->FireEvent(event);
        if (lifetime.expired())
            return;
        if (event.HasError() && !m_refusal)
            SetSemanticError(event.GetErrorText());
    }
    UpdateStateIcon();
}

void CLabelledControl::SetRefusal(std::optional<std::u16string> reason) {
    m_refusal = std::move(reason);
    UpdateStateIcon();
}

void CLabelledControl::UpdateStateIcon() {
    const ControlState state = DetermineState();
    if (state == ControlState::Error)
        SetToolTip(m_icon, Validate() ? m_refusal.value_or(GetSemanticError()) : m_validationError);
    else
        SetToolTip(m_icon, GetStateTooltipText(state));
    ShowState(m_icon, state);
}

ControlState CLabelledControl::DetermineState() {
    if (!m_available)
        return ControlState::NotAvailable;
    if (m_refreshing)
        return ControlState::Refreshing;
    if (!Validate() || HasSemanticError() || m_refusal)
        return ControlState::Error;
    return IsModified() ? ControlState::Modified : ControlState::Normal;
}

std::u16string CLabelledControl::GetStateTooltipText(ControlState state) const {
    const ITextResource* texts = GetController() ? GetController()->GetTextProvider() : nullptr;
    if (!texts || m_iconTooltip == IconTooltip::Disabled)
        return {};
    switch (state) {
    case ControlState::Modified:
        return texts->GetTextById(TextId::ValueModified);
    case ControlState::Refreshing:
        return texts->GetTextById(TextId::ValueRefreshing);
    case ControlState::NotAvailable:
        return texts->GetTextById(TextId::ValueNotAvailable);
    case ControlState::Normal:
    case ControlState::Error:
        break;
    }
    return {};
}
