// The messages that visible windows get, beside those of every window, and what their parameters hold.
#pragma once

#include "platform/threads/Messages.h"
#include "platform/windows/Geometry.h"

#include <bit>

/// The client size has changed; read it with GetClientRect. Posting it asks for a layout later.
constexpr UINT WM_SIZE = 0x0005;
constexpr UINT WM_SETFOCUS = 0x0007;
/// The user has finished with the window: see Keyboard.h for when it comes.
constexpr UINT WM_KILLFOCUS = 0x0008;
/// To plain windows, dialogs and statics, with ContextOf(wParam). A handler that takes it paints in place of
/// the window.
constexpr UINT WM_PAINT = 0x000F;
/// Before WM_PAINT, with ContextOf(wParam). A window that nobody paints shows its parent's background.
constexpr UINT WM_ERASEBKGND = 0x0014;
/// The window was moved or resized.
constexpr UINT WM_WINDOWPOSCHANGED = 0x0047;
/// From a control to its parent: ParameterAs<NMHDR>(lParam), or the larger structure that its code names.
constexpr UINT WM_NOTIFY = 0x004E;
/// F1: ParameterAs<HELPINFO>(lParam). It goes up from the focused window until a handler takes it.
constexpr UINT WM_HELP = 0x0053;
/// wParam is a VirtualKey.
constexpr UINT WM_KEYDOWN = 0x0100;
/// Once for each press, however long the key was held.
constexpr UINT WM_KEYUP = 0x0101;
/// wParam is the character, not yet in the text; a handler that takes it drops it. Pasted text does not pass.
constexpr UINT WM_CHAR = 0x0102;
/// All items of the dialog exist. The result is not looked at: no dialog sets a focus by itself.
constexpr UINT WM_INITDIALOG = 0x0110;
/// From a control to its parent: CommandCode(wParam), CommandId(wParam), WindowOf(lParam).
constexpr UINT WM_COMMAND = 0x0111;

// To plain windows, splitters and statics with SS_NOTIFY, with PointOf(lParam) in client coordinates. Hooks
// see them for every window.
constexpr UINT WM_MOUSEMOVE = 0x0200;
constexpr UINT WM_LBUTTONDOWN = 0x0201;
constexpr UINT WM_LBUTTONUP = 0x0202;
constexpr UINT WM_LBUTTONDBLCLK = 0x0203;
constexpr UINT WM_RBUTTONDOWN = 0x0204;
constexpr UINT WM_RBUTTONUP = 0x0205;

// A control's own notifications, as its parent reflects them.
constexpr UINT OCM__BASE = 0x2000;
constexpr UINT OCM_COMMAND = OCM__BASE + WM_COMMAND;
constexpr UINT OCM_NOTIFY = OCM__BASE + WM_NOTIFY;

// WM_COMMAND comes with these codes and no others.
constexpr UINT BN_CLICKED = 0;
constexpr UINT STN_CLICKED = 0;
constexpr UINT CBN_SELCHANGE = 1;
constexpr UINT CBN_DROPDOWN = 7;
constexpr UINT EN_KILLFOCUS = 0x0200;
constexpr UINT EN_CHANGE = 0x0300;

/// The start of every WM_NOTIFY structure. The header of each control names its codes.
struct NMHDR {
    HWND hwndFrom = nullptr;
    int idFrom = 0;
    int code = 0;
};

struct HELPINFO {
    HWND hItemHandle = nullptr; ///< the focused window
    DWORD dwContextId = 0;      ///< its help context id, or that of the nearest ancestor that has one
};

constexpr WORD LOWORD(uintptr_t value) { return static_cast<WORD>(value); }
constexpr WORD HIWORD(uintptr_t value) { return static_cast<WORD>(value >> 16); }
constexpr WPARAM MAKEWPARAM(int low, int high) { return WPARAM{LOWORD(low)} | WPARAM{LOWORD(high)} << 16; }
constexpr LPARAM MAKELPARAM(int low, int high) { return static_cast<LPARAM>(MAKEWPARAM(low, high)); }

constexpr UINT CommandCode(WPARAM wParam) { return HIWORD(wParam); }
constexpr int CommandId(WPARAM wParam) { return LOWORD(wParam); }
inline HWND WindowOf(LPARAM lParam) { return std::bit_cast<HWND>(lParam); }
constexpr POINT PointOf(LPARAM lParam) {
    return {static_cast<int16_t>(LOWORD(lParam)), static_cast<int16_t>(HIWORD(lParam))};
}

/// The structure that a message points to; it lives until the handler returns.
template <class Structure>
Structure& ParameterAs(LPARAM lParam) {
    return *std::bit_cast<Structure*>(lParam);
}
