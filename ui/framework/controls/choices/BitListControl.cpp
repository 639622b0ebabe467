#include "ui/framework/controls/choices/BitListControl.h"

#include "dtm/base/Conversions.h"
#include "platform/com/Variant.h"
#include "platform/windows/controls/Button.h"
#include "platform/xml/Dom.h"
#include "ui/framework/events/BitEnumSetEvent.h"
#include "ui/framework/utilities/Guard.h"

HWND CBitListControl::CreateCheckBox(const RECT& firstRect, std::u16string_view text, uint32_t mask) {
    m_masks.push_back(mask);
    return CreateButton(firstRect, text, BS_AUTOCHECKBOX | WS_TABSTOP | WS_DISABLED);
}

bool CBitListControl::AttachCheckBox(HWND dialogItem, uint32_t mask) {
    if (!AttachButton(dialogItem))
        return false;
    m_masks.push_back(mask);
    EnableWindow(dialogItem, false);
    return true;
}

void CBitListControl::RefreshEnabled() {
    if (!IsReadOnly())
        EnableCheckBoxes(IsEditable());
}

void CBitListControl::ShowValue(std::optional<uint32_t> value) {
    m_value = value;
    for (size_t index = 0; index < m_masks.size(); ++index)
        CButton(GetButtonWindow(index)).SetCheck(value && (*value & m_masks[index]) == m_masks[index]);
    if (!value)
        EnableButtons(false);
}

void CBitListControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadValidator(controlData);
    ReadTooltip(controlData, GetLabelWindow());
    ReadLabel(controlData);
    ReadAvailable(controlData);
    if (!IsAvailable())
        ShowValue(std::nullopt);
    else if (const auto text = controlData.getAttribute(u"value"))
        ShowValue(ValueOr(m_value, [&] { return CConversions::to_uint(*text); }));
    ReadSemanticError(controlData, u"inconsistentFlag");
    ReadEnabled(controlData);
    ReadModified(controlData);
}

Variant CBitListControl::GetValueToValidate() const {
    return Variant(static_cast<int32_t>(m_value.value_or(0)));
}

void CBitListControl::OnButtonClicked(size_t index, bool checked) {
    if (!m_value)
        return;
    const uint32_t value = checked ? *m_value | m_masks[index] : *m_value & ~m_masks[index];
    if (value == *m_value) {
        UpdateStateIcon();
        return;
    }
    m_value = value;
    CBitEnumSetEvent event(GetEventSource(), value, JudgeInput());
    Send(event);
}
