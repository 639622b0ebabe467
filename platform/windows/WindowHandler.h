// The base of a C++ object that handles the messages of a visible window.
#pragma once

#include "platform/windows/DialogTemplate.h"
#include "platform/windows/WindowFunctions.h"

namespace Toolkit {
class HandlerChain;
}

/// Creates a window or takes over an existing one, and then sees its messages before the window does. Several
/// handlers may sit on one window: the latest is asked first, and what it does not handle goes to the next.
/// WM_DESTROY and WM_NCDESTROY reach all of them whatever they answer; after that they are without window.
///
/// A handler may let go of its window, destroy it, or be deleted inside any of its own messages.
class CWindowHandler {
public:
    CWindowHandler() = default;
    CWindowHandler(const CWindowHandler&) = delete;
    CWindowHandler& operator=(const CWindowHandler&) = delete;
    /// Lets go of the window, and then destroys it if it was created here. A class that must see its own
    /// WM_DESTROY calls DestroyWindow in its destructor.
    virtual ~CWindowHandler();

    /// Null while there is no window.
    HWND Handle() const { return m_window; }

    /// WM_CREATE comes inside the call, when the window is complete. Null when there is a window already or
    /// none can be made.
    HWND Create(HWND parent, const WindowDescription& description);
    /// The window in the template's size, its items in their order with their hosted components, then
    /// WM_INITDIALOG. When that handler throws, the window is destroyed again.
    HWND CreateDialog(HWND parent, const DialogTemplate& dialog, LPARAM initParam = 0);

    /// False when there is a window already or the handle is dead.
    bool SubclassWindow(HWND window);
    void UnsubclassWindow();

protected:
    /// True when the message was handled, with its result stored. Chain maps by calling the base class's.
    virtual bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) = 0;

    /// For the end of a parent's map: sends WM_COMMAND and WM_NOTIFY back to the control that they came from,
    /// as OCM_COMMAND and OCM_NOTIFY. False for other messages.
    static bool ReflectNotifications(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result);

private:
    friend class Toolkit::HandlerChain;
    HWND Adopt(HWND window, UINT firstMessage, LPARAM lParam);

    HWND m_window = nullptr;
    bool m_ownsWindow = false;
};
