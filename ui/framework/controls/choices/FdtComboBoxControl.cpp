#include "ui/framework/controls/choices/FdtComboBoxControl.h"

#include "platform/windows/controls/ComboBox.h"
#include "platform/xml/Dom.h"
#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/events/ComboBoxSetEvent.h"

CFdtComboBoxControl::CFdtComboBoxControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                                         IconTooltip iconTooltip)
    : CFieldControl(controlId, view, controller, iconTooltip, {.control = {150, 24}}) {}

void CFdtComboBoxControl::CreateControl() {
    CreateRow(LabelStyle::Notify, WindowClass::ComboBox, WS_VSCROLL | CBS_DROPDOWNLIST);
    CreateUnit();
}

void CFdtComboBoxControl::AttachToDialogItems(HWND label, HWND icon, HWND comboBox, HWND unit) {
    AttachRow(LabelStyle::Notify, label, icon, comboBox, unit);
}

void CFdtComboBoxControl::SetChoices(const CChoiceCollection& choices) {
    m_choices = choices;
    const CComboBox list(Handle());
    list.ResetContent();
    for (const auto& choice : m_choices)
        list.AddString(choice.GetCaption());
}

void CFdtComboBoxControl::ApplyControlData(const IXMLDOMNode& controlData) {
    // The list may be open: nothing in it is touched unless it has changed.
    if (controlData.selectSingleNode(u".//ChoiceCollection")) {
        if (const auto choices = ReadChoiceCollection(controlData); choices != m_choices)
            SetChoices(choices);
    }
    const CComboBox list(Handle());
    const auto value = ReadValue(controlData);
    if (const int index = value ? m_choices.SelectByTag(*value) : CB_ERR; index != list.GetCurSel())
        list.SetCurSel(index);

    ReadAvailable(controlData);
    ReadSemanticError(controlData);
    ReadTooltip(controlData, GetLabelWindow());
    ReadUnit(controlData);
    ReadLabel(controlData);
    ReadRefreshing(controlData);
    ReadEnabled(controlData);
    ReadVisible(controlData);
    ReadModified(controlData);
}

bool CFdtComboBoxControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                               LRESULT& /*result*/) {
    if (message != OCM_COMMAND)
        return false;
    if (CommandCode(wParam) == CBN_SELCHANGE && !AreEventsBlocked()) {
        const int index = CComboBox(Handle()).GetCurSel();
        CComboBoxSetEvent event(GetEventSource(), m_choices.GetAt(index), index);
        Send(event);
    }
    return true;
}
