#include "ui/framework/controls/fields/FdtScratchPadControl.h"

#include "platform/windows/controls/Edit.h"
#include "ui/framework/controls/fields/EditField.h"

CFdtScratchPadControl::CFdtScratchPadControl(int32_t controlId, IApplicationView* view,
                                             IUIController* controller, IconTooltip /*iconTooltip*/)
    : CFdtControlBase(controlId, view, controller, {}) {}

void CFdtScratchPadControl::AttachToDialogItems(HWND icon, HWND edit) {
    SetAttached();
    m_icon = icon;
    ModifyStyle(icon, 0, SS_NOTIFY);
    if (CEdit(edit).IsReadOnly())
        SetReadOnly(true);
    SubclassWindow(edit);
    ModifyStyle(edit, 0, ES_AUTOHSCROLL);
}

void CFdtScratchPadControl::SetText(std::u16string_view text) {
    // The edit notifies this write like any other change, and it must not count as the user's.
    m_givenText.reset();
    // The edit answers with line breaks of its own kind, whatever it was given.
    m_givenText = SetTextUnlessEdited(Handle(), text) ? GetWindowText(Handle()) : std::u16string(text);
    if (!IsModified())
        CEdit(Handle()).SetModify(false);
    UpdateStateIcon();
}

bool CFdtScratchPadControl::IsModified() const {
    return m_givenText && GetWindowText(Handle()) != *m_givenText;
}

void CFdtScratchPadControl::UpdateStateIcon() {
    ShowState(m_icon, IsModified() ? ControlState::Modified : ControlState::Normal);
}

bool CFdtScratchPadControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                                 LRESULT& /*result*/) {
    if (message == WM_COMMAND)
        return RunEditCommand(Handle(), CommandId(wParam));
    if (message == WM_KEYUP || message == WM_KILLFOCUS ||
        (message == OCM_COMMAND && CommandCode(wParam) == EN_CHANGE))
        UpdateStateIcon();
    return message == WM_KEYUP || message == OCM_COMMAND;
}
