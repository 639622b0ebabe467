// What can be done with any visible window.
//
// Windows belong to the thread of the CApplication and are used from it alone. Every function here and every
// method of the controls accepts a null or dead handle, and one of the wrong kind: nothing happens, and
// false, 0 or "" comes back. What a handler throws passes through the function that caused its message; it is
// stopped and logged where the toolkit or the queue calls in.
//
// Timers, SendMessage and PostMessage are in platform/threads/Messages.h.
#pragma once

#include "platform/windows/Styles.h"
#include "platform/windows/WindowMessages.h"
#include "platform/windows/drawing/Color.h"
#include "platform/windows/drawing/Font.h"

#include <string>
#include <string_view>

/// What a child window is made of.
struct WindowDescription {
    WindowClass windowClass = WindowClass::Window;
    std::u16string_view text = {};
    DWORD style = WS_CHILD | WS_VISIBLE;
    DWORD exStyle = 0;
    RECT rect = {}; ///< in the parent's client coordinates
    int id = 0;     ///< need not be unique
};

/// The first child is on top and first in the tab order; group boxes and tab controls lie below all others.
/// The window starts with the default GUI font. Null without a parent.
HWND CreateWindowEx(HWND parent, const WindowDescription& description);

/// A window without a parent, for a frame to put controls into; hidden at first. Its close button sends
/// WM_CLOSE, which destroys it unless a handler takes the message. Null without a CApplication.
HWND CreateTopLevelWindow(std::u16string_view title, SIZE clientSize);

/// WM_DESTROY to the window and then to its children, inside the call; each handle is good until its
/// WM_NCDESTROY and is never used again. Allowed inside the window's own notification. Throws nothing.
bool DestroyWindow(HWND window);

bool IsWindow(HWND window);
HWND GetParent(HWND window);
/// At any depth; a window is not its own child.
bool IsChild(HWND parent, HWND window);
/// The first direct child with the id.
HWND GetDlgItem(HWND dialog, int id);
int GetDlgCtrlID(HWND window);

enum ShowCommand { SW_HIDE = 0, SW_SHOW = 5 };

// Both flags are the window's own: what is done to an ancestor changes neither what it reports nor what it
// gets back. Neither change notifies anybody, and neither ends the user's editing: see Keyboard.h.
void ShowWindow(HWND window, ShowCommand command);
void EnableWindow(HWND window, bool enable);
bool IsWindowEnabled(HWND window);
/// The window and all its ancestors are shown.
bool IsWindowVisible(HWND window);

/// WS_VISIBLE, WS_DISABLED and ES_READONLY tell the present state.
DWORD GetWindowStyle(HWND window);
/// Takes effect at once.
void ModifyStyle(HWND window, DWORD remove, DWORD add);

/// Always plain text. In buttons and group boxes "&" marks the letter to underline.
bool SetWindowText(HWND window, std::u16string_view text);
std::u16string GetWindowText(HWND window);
/// What a screen reader calls an input field. Other windows go by their text.
void SetFieldName(HWND field, std::u16string_view name);
void SetWindowFont(HWND window, const LOGFONT& font);
LOGFONT GetWindowFont(HWND window);
/// Of a plain window, a dialog or a static. Statics without one of their own show their parent's.
void SetBackgroundColor(HWND window, COLORREF color);

/// In screen coordinates.
RECT GetWindowRect(HWND window);
/// From (0, 0), without scroll bars.
RECT GetClientRect(HWND window);
POINT ScreenToClient(HWND window, POINT point);
/// In the parent's client coordinates: (0, 0) is the corner that is seen now, however far the parent has
/// scrolled. WM_SIZE, when the size changes, and WM_WINDOWPOSCHANGED come inside the call.
void MoveWindow(HWND window, const RECT& rect);
/// Puts the window directly after a sibling in the tab order, and so directly below it.
void PlaceWindowAfter(HWND window, HWND sibling);

/// Has the whole window erased and painted soon.
void InvalidateRect(HWND window);
/// Paints it before returning, if it can be seen.
void UpdateWindow(HWND window);

void SetWindowContextHelpId(HWND window, DWORD id);
