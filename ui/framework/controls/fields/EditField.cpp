/*
 * Lets a program update an edit without disturbing the user, and translates menu commands into
 * edit operations.
 */
#include "ui/framework/controls/fields/EditField.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/Edit.h"

#include <algorithm>

// Both conditions are needed: a changed text without the focus may be overwritten.
bool IsBeingEdited(HWND edit) { return CEdit(edit).GetModify() && GetFocus() == edit; }

bool SetTextUnlessEdited(HWND edit, std::u16string_view text) {
    if (IsBeingEdited(edit))
        return false;

    const CEdit field(edit);
    const std::u16string shown = GetWindowText(edit);
    // Writing the same text again would reset the caret for nothing, so only the modify flag is
    // cleared.
    if (shown == text) {
        field.SetModify(false);
        return true;
    }

    // Has to be read first, because SetWindowText resets the selection. It also clears the modify
    // flag of an edit.
    const TextSelection selection = field.GetSel();
    SetWindowText(edit, text);
    if (GetFocus() == edit) {
        const auto length = static_cast<int>(text.size());
        // A fully selected text stays fully selected even when its length changes, as from "12" to
        // "12.5". An empty field counts as fully selected. Otherwise the ends are clamped: a caret
        // at 5 moves to 3 in a text of 3 characters.
        if (selection == TextSelection{0, static_cast<int>(shown.size())})
            field.SelectAll();
        else
            field.SetSel({std::min(selection.start, length), std::min(selection.end, length)});
    }
    return true;
}

// True means that the id is known, not that the text has changed.
bool RunEditCommand(HWND edit, int commandId) {
    const CEdit field(edit);
    switch (commandId) {
    case ID_EDIT_CLEAR:
        field.Clear();
        return true;
    case ID_EDIT_CLEAR_ALL:
        field.SelectAll();
        field.Clear();
        return true;
    case ID_EDIT_COPY:
        field.Copy();
        return true;
    case ID_EDIT_CUT:
        field.Cut();
        return true;
    case ID_EDIT_PASTE:
        field.Paste();
        return true;
    case ID_EDIT_SELECT_ALL:
        field.SelectAll();
        return true;
    case ID_EDIT_UNDO:
        field.Undo();
        return true;
    default:
        return false;
    }
}
