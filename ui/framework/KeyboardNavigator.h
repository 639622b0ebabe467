// Makes the separate areas of a control behave like one dialog for the keyboard.
#pragma once

#include "platform/threads/Messages.h"

#include <array>
#include <memory>

class CMessageHook;

/// In tab order. Two more numbers are free for further areas.
enum class KeyboardArea : int32_t { Navigation = 0, ActiveView = 1, Actions = 2 };

/// Tab on the last tab stop of an area goes on to the next area, Shift+Tab on the first goes back to the one
/// before, and Enter clicks the focused button of the action area. The message loop is the frame
/// application's, so the navigator sees the keys through a hook, which it has for as long as one of its areas
/// exists.
///
/// Each control frame has one.
class CKeyboardNavigator {
public:
    CKeyboardNavigator();
    CKeyboardNavigator(const CKeyboardNavigator&) = delete;
    CKeyboardNavigator& operator=(const CKeyboardNavigator&) = delete;
    ~CKeyboardNavigator();

    /// Replaces the window that the area had. False for a number outside 0 to 4.
    bool RegisterArea(KeyboardArea area, HWND window);
    void UnregisterArea(KeyboardArea area);

private:
    static constexpr size_t AREA_COUNT = 5;

    /// True when the key is used up.
    bool HandleKey(const MSG& message) const;
    bool TabOutOfArea(size_t area, HWND focused) const;

    std::array<HWND, AREA_COUNT> m_areas = {};
    std::unique_ptr<CMessageHook> m_hook;
};
