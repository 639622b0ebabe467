#include "ui/framework/controls/choices/FdtBitEnumControl.h"

#include "ui/framework/IUIController.h"
#include "ui/framework/events/BitEnumGetEvent.h"

namespace {
uint32_t MaskOf(const CBitCheckBoxEntry& entry) { return 1U << static_cast<uint32_t>(entry.bitIndex) % 32; }
} // namespace

void CFdtBitEnumControl::CreateControl() {
    const RECT firstRect = CreateLabelAndIcon(LabelStyle::Plain);
    for (const auto& entry : m_entries)
        CreateCheckBox(firstRect, entry.caption, MaskOf(entry));
}

void CFdtBitEnumControl::AttachToDialogItems(HWND label, HWND icon,
                                             const std::vector<CBitCheckBoxEntry>& entries) {
    AttachLabelAndIcon(label, icon, LabelStyle::Plain);
    m_entries.clear();
    for (const auto& entry : entries)
        if (AttachCheckBox(entry.dialogItem, MaskOf(entry)))
            m_entries.push_back(entry);
}

void CFdtBitEnumControl::RequestValue() {
    const auto blocked = BlockEvents();
    CBitEnumGetEvent event(GetEventSource());
    event.SetEnabled(OffersEditing());
    if (GetController() && GetController()->FireEvent(event)) {
        if (event.HasError())
            SetSemanticError(event.GetErrorText());
        ShowValue(event.GetValue());
        EnableCheckBoxes(event.GetEnabled() && IsEditable());
        if (event.GetValueSupplied())
            m_referenceValue = event.GetValue();
    } else {
        ShowValue(std::nullopt);
    }
    UpdateStateIcon();
}

bool CFdtBitEnumControl::OffersEditing() const {
    // Boxes that only wait for their value count as enabled, or no answer would ever enable them.
    if (!GetValue())
        return !IsReadOnly();
    for (size_t index = 0; index < GetButtonCount(); ++index)
        if (IsWindowEnabled(GetButtonWindow(index)))
            return true;
    return false;
}

bool CFdtBitEnumControl::IsModified() const {
    return CBitListControl::IsModified() ||
           (m_referenceValue && GetValue() && m_referenceValue != GetValue());
}

void CFdtBitEnumControl::ApplyControlData(const IXMLDOMNode& controlData) {
    m_referenceValue.reset();
    CBitListControl::ApplyControlData(controlData);
}

void CFdtBitEnumControl::OnButtonClicked(size_t index, bool checked) {
    if (m_entries.at(index).bitIndex >= 0)
        CBitListControl::OnButtonClicked(index, checked);
}
