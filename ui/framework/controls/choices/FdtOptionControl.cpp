#include "ui/framework/controls/choices/FdtOptionControl.h"

#include "platform/windows/controls/Button.h"
#include "platform/xml/Dom.h"
#include "ui/framework/events/OptionSetEvent.h"

void CFdtOptionControl::CreateControl() {
    const RECT firstRect = CreateLabelAndIcon(LabelStyle::Notify);
    for (const auto& choice : m_choices) {
        const DWORD startOfGroup = m_buttonTags.empty() ? WS_GROUP | WS_TABSTOP : 0;
        CreateButton(firstRect, choice.GetCaption(), BS_AUTORADIOBUTTON | startOfGroup);
        m_buttonTags.push_back(choice.GetTag());
    }
    ShowSelection();
}

void CFdtOptionControl::AttachToDialogItems(HWND label, HWND icon, const CChoiceCollection& choices) {
    AttachLabelAndIcon(label, icon, LabelStyle::Notify);
    m_choices = {};
    for (const auto& choice : choices) {
        HWND button = static_cast<HWND>(choice.GetData());
        if (!AttachButton(button))
            continue;
        m_choices.Add(choice);
        m_buttonTags.push_back(choice.GetTag());
        SetWindowText(button, choice.GetCaption());
        if (CButton(button).GetCheck())
            m_choices.SelectByTag(choice.GetTag());
    }
}

void CFdtOptionControl::RefreshEnabled() {
    if (!IsReadOnly())
        EnableButtons(IsEditable());
}

void CFdtOptionControl::SetChoices(const CChoiceCollection& choices) {
    m_choices = choices;
    if (m_choices.GetSelectedIndex() == CChoiceCollection::NO_SELECTION)
        m_choices.SelectByTag(m_choices.GetAt(0).GetTag());
}

void CFdtOptionControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadTooltip(controlData, GetLabelWindow());
    ReadLabel(controlData);
    ReadAvailable(controlData);
    ReadSemanticError(controlData);
    ReadModified(controlData);
    m_choices.SelectByTag(controlData.getAttribute(u"value").value_or(m_choices.GetAt(0).GetTag()));
    ShowSelection();
    ReadEnabled(controlData);
}

void CFdtOptionControl::ShowSelection() {
    for (size_t index = 0; index < m_buttonTags.size(); ++index)
        CButton(GetButtonWindow(index)).SetCheck(m_buttonTags[index] == m_choices.GetSelected().GetTag());
}

void CFdtOptionControl::OnButtonClicked(size_t index, bool checked) {
    const std::u16string& tag = m_buttonTags[index];
    if (!checked || tag == m_choices.GetSelected().GetTag())
        return;
    m_choices.SelectByTag(tag);
    COptionSetEvent event(GetEventSource(), m_choices.GetSelected());
    Send(event);
}
