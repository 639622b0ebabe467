// One of the two real controls, loaded from its module, and what a user does with it.
#pragma once

#include "platform/fdt/EditSession.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/windows/hosting/ControlHost.h"
#include "tests/support/windows/User.h"

#include <functional>
#include <optional>

namespace Host {
class Frame;
}

/// Knows the control through COM and its windows alone. After each action time moves on by ActionTime, and
/// the test fails when a visible window shows a text key. Asking for something that is not there throws.
class ControlDriver {
public:
    /// In milliseconds: enough for the DTM to finish what an action has queued, while the line is fast.
    static constexpr DWORD ActionTime = 200;

    /// The control will stand at the origin, in the size of its extent. The function moves the time on.
    ControlDriver(ViewMode view, Host::Frame& frame, HWND desktop, POINT origin,
                  std::function<void(DWORD milliseconds)> turnClock);

    /// Registers the module, creates the control by its ProgID and initialises it.
    void Open();
    /// As the frame closes it. False, and it stays, when it refuses.
    bool Close();
    /// Takes the window away without asking.
    void Destroy();
    bool IsOpen() const { return m_host.has_value(); }
    std::u16string_view InvokeId() const { return m_view == OnlineView ? u"online" : u"offline"; }
    const ComPtr<IDtmActiveXControl>& Object() const { return m_control; }
    /// As if the DTM had sent it.
    void Notify(int32_t kind, std::u16string_view text = {}) const;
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

    const ViewMode m_view;
    Host::Frame& m_frame;
    const HWND m_desktop;
    const POINT m_origin;
    const std::function<void(DWORD)> m_turnClock;
    HWND m_site = nullptr;
    ComPtr<IDtmActiveXControl> m_control;
    std::optional<CControlHost> m_host;
};
