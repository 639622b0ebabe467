// What a user does and sees, for tests with a TestDesktop.
//
// Input enters the toolkit where that of a real keyboard and mouse does. A click goes to a place on the
// screen: whatever lies on top there gets it, and a hidden or disabled window does not. After each action
// everything that it queued has been dispatched.
#pragma once

#include "platform/windows/Keyboard.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/controls/TreeView.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace User {

/// Dispatches what is queued, and paints.
void Settle();

// A point is in the window's client coordinates. Without one the window is scrolled into view and its middle
// is taken, or the box of a check box or radio button.
void Click(HWND window, std::optional<POINT> point = {});
void DoubleClick(HWND window, std::optional<POINT> point = {});
/// Also opens the context menu, if there is one; Escape closes it.
void RightClick(HWND window, std::optional<POINT> point = {});
void Drag(HWND window, POINT from, POINT to);
void MoveMouse(HWND window, std::optional<POINT> point = {});
/// Positive notches scroll down.
void TurnWheel(HWND window, int notches);

void ClickTreeItem(HWND tree, HTREEITEM item);
void ClickToolBarButton(HWND toolBar, int command);
/// Opens the list with the mouse and clicks the entry.
void Choose(HWND comboBox, int index);
void OpenCalendar(HWND datePicker);
/// Opens the calendar with the mouse and picks the day.
void PickDate(HWND picker, int year, int month, int day);

enum class Modifier { None, Shift, Control };

// Keys go to the window that has the focus.
void Type(std::u16string_view text);
/// Down and up; a VirtualKey, or a capital letter.
void Press(UINT key, Modifier modifier = Modifier::None);
/// Down, repeated as when it is held, and up.
void Hold(UINT key, int repeats);
/// Through the clipboard and Ctrl+V.
void Paste(std::u16string_view text);
/// Clicks the edit, selects all and types; the focus stays in it.
void Replace(HWND edit, std::u16string_view text);

/// The window that a click there would reach.
HWND WindowAt(HWND window, std::optional<POINT> point = {});
/// The tip that appears when the mouse rests there; "" for none.
std::u16string ToolTipAt(HWND window, std::optional<POINT> point = {});
/// Whether that tip has the shape of a balloon.
bool IsBalloonAt(HWND window);
/// What a screen reader calls an input field.
std::u16string NameOf(HWND field);
/// The direct children in tab order, hidden ones too; only those of one kind if it is given.
std::vector<HWND> Children(HWND parent, std::optional<WindowClass> kind = {});
/// The first visible descendant that shows exactly this text; null when there is none.
HWND FindByText(HWND parent, std::u16string_view text);
/// The texts of all visible descendants that show one, in tab order.
std::vector<std::u16string> VisibleTexts(HWND parent);
/// The colour on the screen there.
COLORREF PixelAt(HWND window, POINT point);

/// Writes a PNG of the window. QT_SCALE_FACTOR=2 in the environment gives the screen at 200 %.
bool SavePicture(HWND window, const std::filesystem::path& file);

} // namespace User
