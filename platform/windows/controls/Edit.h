// Edit fields of one line or several.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// Positions count UTF-16 units; a caret is a selection whose ends are equal.
struct TextSelection {
    int start = 0;
    int end = 0;
    bool operator==(const TextSelection&) const = default;
};

/// EN_CHANGE comes once after each change, and after each SetWindowText even with the same text.
/// SetWindowText clears the modify flag, shows the start of the text and is not cut by the limit.
///
/// A multi-line edit answers GetWindowText with CR LF, whatever breaks it was given: to find out later
/// whether the text changed, read it back after setting it. Its positions count a line break as one.
class CEdit : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// Set by what the user types, pastes, cuts or deletes.
    bool GetModify() const;
    void SetModify(bool modified) const;
    /// The focus, selecting and copying still work.
    void SetReadOnly(bool readOnly) const;
    /// False for a window that is no edit, whatever its style bits.
    bool IsReadOnly() const;
    /// Limits typing and pasting into a single line; 0 lifts the limit.
    void LimitText(int length) const;

    TextSelection GetSel() const;
    /// The caret goes to the end of the selection and is scrolled into view. An end of -1 is the text's.
    void SetSel(TextSelection selection) const;
    void SelectAll() const { SetSel({0, -1}); }

    // As if the user did it.
    void Cut() const;
    void Copy() const;
    void Paste() const;
    /// Deletes the selection.
    void Clear() const;
    void Undo() const;
};
