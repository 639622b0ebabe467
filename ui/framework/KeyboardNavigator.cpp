#include "ui/framework/KeyboardNavigator.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/Button.h"

#include <algorithm>

namespace {
/// Going forward the first tab stop, going backward the last. An area that has none, such as the tree, is its
/// own.
HWND EntryOf(HWND area, TabDirection direction) {
    const HWND stop = GetNextDlgTabItem(area, nullptr, direction);
    return stop ? stop : area;
}

/// A hidden or disabled area would swallow the focus.
bool CanBeEntered(HWND area) { return IsWindowVisible(area) && IsWindowEnabled(area); }
} // namespace

CKeyboardNavigator::CKeyboardNavigator() = default;
CKeyboardNavigator::~CKeyboardNavigator() = default;

bool CKeyboardNavigator::RegisterArea(KeyboardArea area, HWND window) {
    const auto index = static_cast<size_t>(area);
    if (index >= AREA_COUNT)
        return false;
    m_areas[index] = window;
    if (!m_hook) {
        m_hook = std::make_unique<CMessageHook>([this](MSG& message) {
            if (message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST && HandleKey(message))
                message = {};
        });
    }
    return true;
}

void CKeyboardNavigator::UnregisterArea(KeyboardArea area) {
    const auto index = static_cast<size_t>(area);
    if (index >= AREA_COUNT)
        return;
    m_areas[index] = nullptr;
    if (std::ranges::none_of(m_areas, IsWindow))
        m_hook.reset();
}

// A click, or a field that loses the focus, may close the control: nothing here touches the navigator
// afterwards.
bool CKeyboardNavigator::HandleKey(const MSG& message) const {
    const auto pressed = [&](VirtualKey key) {
        return message.message == WM_KEYDOWN && message.wParam == key;
    };
    for (size_t area = 0; area < AREA_COUNT; ++area) {
        const HWND window = m_areas[area];
        if (!IsWindow(window) || (message.hwnd != window && !IsChild(window, message.hwnd)))
            continue;
        if (pressed(VK_RETURN) && static_cast<KeyboardArea>(area) == KeyboardArea::Actions) {
            CButton(message.hwnd).Click();
            return true;
        }
        if (pressed(VK_TAB) && !IsKeyDown(VK_CONTROL) && TabOutOfArea(area, message.hwnd))
            return true;
        if (IsDialogMessage(window, message))
            return true;
    }
    return false;
}

bool CKeyboardNavigator::TabOutOfArea(size_t area, HWND focused) const {
    const bool backward = IsKeyDown(VK_SHIFT);
    const TabDirection direction = backward ? TabDirection::Backward : TabDirection::Forward;
    const HWND entry = GetNextDlgTabItem(m_areas[area], nullptr, direction);
    // From the last stop the way would lead round to the entry, also when its own click has disabled it.
    if (entry && (focused == m_areas[area] || GetNextDlgTabItem(m_areas[area], focused, direction) != entry))
        return false;

    const size_t step = backward ? AREA_COUNT - 1 : 1;
    size_t next = (area + step) % AREA_COUNT;
    while (next != area && !CanBeEntered(m_areas[next]))
        next = (next + step) % AREA_COUNT;
    if (next != area || IsWindowEnabled(focused)) // or the button's work has locked all but Cancel
        SetFocus(EntryOf(m_areas[next], direction));
    return true;
}
