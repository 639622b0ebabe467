// How controls and pages treat an edit field that the user may be working in.
#pragma once

#include "platform/threads/Messages.h"

#include <string_view>

/// The edit has the focus and holds something that the user has typed and not yet finished.
bool IsBeingEdited(HWND edit);

/// How a program writes into a field. It leaves a field alone that is being edited, and then answers false.
/// Otherwise the field counts as unchanged afterwards, and one with the focus keeps its caret or selection:
/// the user's next key must not land inside a number that it was meant to replace.
///
/// The window may also be a static that shows a value.
bool SetTextUnlessEdited(HWND edit, std::u16string_view text);

/// The ids of WM_COMMAND with which a menu or an accelerator drives an edit.
enum EditCommand : int {
    ID_EDIT_CLEAR = 0xE120,
    ID_EDIT_CLEAR_ALL = 0xE121,
    ID_EDIT_COPY = 0xE122,
    ID_EDIT_CUT = 0xE123,
    ID_EDIT_PASTE = 0xE125,
    ID_EDIT_SELECT_ALL = 0xE12A,
    ID_EDIT_UNDO = 0xE12B,
};

/// False for an id that is no EditCommand.
bool RunEditCommand(HWND edit, int commandId);
