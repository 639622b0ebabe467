/*
 * Shows a parameter's value in an edit and sends what the user makes of it. Control data arrive
 * through UpdateFromXml and ApplyControlData, which keep the value in m_value and show it unless
 * the user is typing; window messages arrive in ProcessWindowMessage and lead to FinishEditing on
 * Enter or loss of focus. The edit's modify flag links the two paths, as it marks an entry that is
 * not finished yet.
 */
#include "ui/framework/controls/fields/FdtTextControl.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/com/Variant.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/Edit.h"
#include "platform/xml/Dom.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/controls/fields/EditField.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/Guard.h"

namespace {
// The converted number is thrown away; only whether the conversion succeeds counts.
bool IsNumber(std::u16string_view text) {
    return ValueOr(false, [text] {
        CConversions::to_double(CStringUtilities::Trim(text));
        return true;
    });
}
} // namespace

CFdtTextControl::CFdtTextControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                                 IconTooltip iconTooltip)
    : CFieldControl(controlId, view, controller, iconTooltip, {.control = {150, 24}}) {}

void CFdtTextControl::CreateControl() {
    if (IsAttached())
        return;
    CreateRow(LabelStyle::Notify, WindowClass::Edit, ES_AUTOHSCROLL);
    CreateUnit();
    ApplyStringLength();
}

void CFdtTextControl::AttachToDialogItems(HWND label, HWND icon, HWND edit, HWND unit) {
    if (!AttachRow(LabelStyle::Notify, label, icon, edit, unit))
        return;
    if (CEdit(edit).IsReadOnly())
        SetReadOnly(true);
    ModifyStyle(edit, 0, ES_AUTOHSCROLL);
    ApplyStringLength();
}

void CFdtTextControl::UpdateFromXml(const IXMLDOMNode& controlData) {
    Guarded([&] { CFieldControl::UpdateFromXml(controlData); });
}

void CFdtTextControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadValidator(controlData);
    ReadAvailable(controlData);
    // An update without a value leaves both members alone, so that a value held back earlier still
    // waits for the end of the entry.
    if (const auto value = ReadValue(controlData)) {
        m_value = *value;
        m_valueHeldBack = !SetTextUnlessEdited(Handle(), m_value);
    }
    ReadSemanticError(controlData);
    ReadUnit(controlData);
    ReadLabel(controlData);
    ReadTooltip(controlData, GetLabelWindow());
    ReadRefreshing(controlData);
    ReadEnabled(controlData);
    ReadModified(controlData);
    // Comes after the value, so that the new text is cut to the new length.
    if (const auto length = controlData.getAttribute(u"stringLength"))
        SetStringLength(CConversions::to_long(*length));
    ReadVisible(controlData);
}

void CFdtTextControl::RefreshEnabled() {
    // A control that is itself read-only is left out, so that an editable parameter cannot unlock
    // it.
    if (!IsReadOnly())
        CEdit(Handle()).SetReadOnly(!IsEditable());
}

void CFdtTextControl::SetStringLength(int32_t length) {
    if (length < 0)
        return;
    // Remembered as well as applied, because the length may be set before there is a window;
    // CreateControl and AttachToDialogItems apply it then.
    m_stringLength = length;
    ApplyStringLength();
}

void CFdtTextControl::ApplyStringLength() {
    if (!m_stringLength)
        return;
    const int32_t length = *m_stringLength;
    const CEdit edit(Handle());
    // This limits only what the user enters, not a text that is already there, which is why that
    // is cut below: with a length of 4, "ABCDEF" becomes "ABCD" with the caret at its end.
    edit.LimitText(length);
    const std::u16string text = GetWindowText(Handle());
    if (std::ssize(text) > length && SetTextUnlessEdited(Handle(), text.substr(0, length)))
        edit.SetSel({length, length});
}

Variant CFdtTextControl::GetValueToValidate() const { return Variant(GetWindowText(Handle())); }

bool CFdtTextControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                           LRESULT& /*result*/) {
    switch (message) {
    case WM_CHAR:
        // True keeps the character from reaching the edit.
        return !AcceptsCharacter(static_cast<char16_t>(wParam));
    case WM_SETFOCUS:
        SelectNumber(); // a click sets the caret afterwards
        return false;
    case WM_KEYUP:
        if (wParam == VK_RETURN) {
            SelectNumber();
            FinishEditing();
        }
        return true;
    case WM_KILLFOCUS:
        FinishEditing();
        return false;
    case WM_COMMAND:
        return RunEditCommand(Handle(), CommandId(wParam));
    case OCM_COMMAND:
        if (CommandCode(wParam) == EN_CHANGE && !AreEventsBlocked())
            UpdateStateIcon();
        return true;
    default:
        return false;
    }
}

/// What is typed next replaces a number, which the DTM writes out, but corrects a text.
void CFdtTextControl::SelectNumber() const {
    if (IsNumber(m_value))
        CEdit(Handle()).SelectAll();
}

void CFdtTextControl::FinishEditing() {
    const CEdit edit(Handle());
    // A field that was locked under the user's hands holds an entry that could not be finished.
    const bool dropEntry = edit.GetModify() ? edit.IsReadOnly() : m_valueHeldBack;
    m_valueHeldBack = false;
    if (dropEntry) {
        edit.SetModify(false);
        SetTextUnlessEdited(Handle(), m_value);
    }
    // When nothing can be sent, the modify flag stays set, so the entry remains and the next Enter
    // or loss of focus tries again.
    if (!edit.GetModify() || !CanSend()) {
        UpdateStateIcon();
        return;
    }

    // With the flag cleared, the refresh that comes inside the event shows what the DTM made of the entry.
    edit.SetModify(false);
    // Stored before Send, so that a value received during the event replaces the entry and not the
    // other way round. It keeps the form the user typed, while the event carries the converted
    // one.
    m_value = GetWindowText(Handle());
    // Without a format the entry goes out as it is. One that the format refuses also goes out as
    // typed, but marked invalid and with the error text.
    const std::optional<std::u16string> value = m_entryFormat ? m_entryFormat(m_value) : m_value;
    CTextDataSetEvent event(GetEventSource(), value.value_or(m_value), value ? JudgeInput() : Input::Invalid);
    if (!value)
        event.SetError(GetController()->GetTextProvider()->GetText(m_formatErrorKey));
    Send(event);
}
