// Lets the tooltips of the views see the mouse.
#pragma once

#include "platform/threads/Messages.h"

class CToolTipCtrl;

/// The message loop is the frame application's and knows nothing of our tooltips, so a hook relays the mouse
/// messages to them. All controls of a module share it, on the thread of the frame application.
class CToolTipManager {
public:
    CToolTipManager() = delete;

    /// Counts a user; the first one installs the hook.
    static void InstallHook();
    /// The last user removes the hook and all registrations.
    static void RemoveHook();

    /// The tooltip gets the mouse messages of the window's descendants, and must be unregistered before it is
    /// destroyed. False, and no change, when it is registered already.
    static bool RegisterTool(HWND window, const CToolTipCtrl& toolTip);
    /// False when it is not registered.
    static bool UnregisterTool(const CToolTipCtrl& toolTip);
};
