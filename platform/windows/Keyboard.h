// The keyboard focus, keys, and the hook that sees input before the windows do.
//
// WM_KILLFOCUS means that the user has finished with a field. It comes when the focus goes to another window,
// before the effect of the click that caused it; EN_KILLFOCUS and WM_SETFOCUS follow, and in all three
// GetFocus answers the new window.
//
// It does not come for menus, open lists, calendars and toolbar clicks, nor for another program or a message
// box, nor when the field or an ancestor is hidden, disabled or destroyed. In all these cases the field keeps
// the focus, as GetFocus tells, and the user types on afterwards. If the focus moves while the field is
// hidden or disabled, the field is not told.
#pragma once

#include "platform/windows/WindowMessages.h"

#include <functional>
#include <memory>

/// Letters and digits are their capital ASCII codes.
enum VirtualKey : UINT {
    VK_BACK = 0x08,
    VK_TAB = 0x09,
    VK_RETURN = 0x0D,
    VK_SHIFT = 0x10,
    VK_CONTROL = 0x11,
    VK_ESCAPE = 0x1B,
    VK_SPACE = 0x20,
    VK_PRIOR = 0x21,
    VK_NEXT = 0x22,
    VK_END = 0x23,
    VK_HOME = 0x24,
    VK_LEFT = 0x25,
    VK_UP = 0x26,
    VK_RIGHT = 0x27,
    VK_DOWN = 0x28,
    VK_DELETE = 0x2E,
    VK_F1 = 0x70,
    VK_F4 = 0x73,
};

HWND GetFocus();
/// Nothing for a disabled window. Never takes the focus from another top-level window that is active.
void SetFocus(HWND window);

/// VK_SHIFT or VK_CONTROL, as it was at the latest key message.
bool IsKeyDown(VirtualKey key);

enum class TabDirection { Forward, Backward };

/// The next shown and enabled tab stop inside the dialog, wrapping around; from null the first, or backwards
/// the last. Null when it has none.
HWND GetNextDlgTabItem(HWND dialog, HWND start, TabDirection direction);

/// Handles the key presses that are a dialog's and not its controls': Tab moves to the next tab stop, Enter
/// and Escape do nothing (but a multi-line edit keeps Enter). False for all else, which is then still to be
/// dispatched, and for Tab in a dialog without tab stops. A Tab that no hook takes moves through the whole
/// top-level window.
bool IsDialogMessage(HWND dialog, const MSG& message);

/// Sees the keyboard and mouse messages of the calling thread's windows before they are dispatched, for as
/// long as it exists. The procedure drops a message by assigning MSG{}. All hooks are called, the newest
/// first. A hook may be destroyed inside its own procedure.
class CMessageHook {
public:
    using Procedure = std::function<void(MSG&)>;

    explicit CMessageHook(Procedure procedure);
    CMessageHook(const CMessageHook&) = delete;
    CMessageHook& operator=(const CMessageHook&) = delete;
    ~CMessageHook();

private:
    std::shared_ptr<Procedure> m_procedure;
};
