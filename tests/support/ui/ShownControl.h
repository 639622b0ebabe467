// One of the two real controls on the screen, and what a user does with it.
#pragma once

#include "tests/support/windows/User.h"

#include <functional>

/// Knows the control through its windows alone. After each action time moves on by ActionTime, and the test
/// fails when a visible window shows a text key. Asking for something that is not there throws.
class ShownControl {
public:
    /// In milliseconds: enough for the DTM to finish what an action has queued, while the line is fast.
    static constexpr DWORD ActionTime = 200;

    /// The first function gives the control's window, or null while it is closed.
    ShownControl(std::function<HWND()> window, std::function<void(DWORD milliseconds)> turnClock);

    bool IsOpen() const { return m_window() != nullptr; }
    void Wait(DWORD milliseconds = ActionTime) const;

    // What is there

    HWND Window() const;
    /// The first window of this kind, at any depth: the tree, the toolbar, the status bar.
    HWND Find(WindowClass kind) const;
    /// The active page.
    HWND Page() const;
    /// A dialog item of the active page.
    HWND Item(int id) const;
    std::u16string Text(int item) const { return GetWindowText(Item(item)); }
    /// The entries of a combo box.
    std::vector<std::u16string> Choices(int item) const;
    /// Whether a visible window of the control shows exactly this text.
    bool Shows(std::u16string_view text) const { return User::FindByText(Window(), text) != nullptr; }
    /// The labels of the action buttons, from left to right.
    std::vector<std::u16string> Buttons() const;
    /// An action button, or else a button of the active page.
    HWND Button(std::u16string_view label) const;
    bool IsEnabled(std::u16string_view button) const { return IsWindowEnabled(Button(button)); }
    /// The labels of the entries without children, from top to bottom.
    std::vector<std::u16string> PageLabels() const;
    /// The entry with this label; of a group and its child of the same name, the child.
    HTREEITEM TreeItem(std::u16string_view label) const;

    // What the user does

    /// Opens the groups above the entry and clicks it.
    void GoTo(std::u16string_view label) const;
    void Click(std::u16string_view button) const;
    void Click(int item) const;
    /// Replaces the text of an edit and leaves it with Tab.
    void Enter(int item, std::u16string_view text) const;
    /// Picks the entry of a combo box by its text.
    void Choose(int item, std::u16string_view entry) const;

    /// Writes <name>.png into the folder that TEST_PICTURES names; nothing without that variable.
    void SavePicture(std::string_view name) const;

private:
    std::vector<HWND> ActionButtons() const;

    const std::function<HWND()> m_window;
    const std::function<void(DWORD)> m_turnClock;
};
