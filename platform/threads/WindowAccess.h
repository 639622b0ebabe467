// The door through which messages reach a window. Only platform/threads uses it.
#pragma once

#include "platform/threads/Window.h"

struct WindowAccess {
    /// On the window's thread only.
    static LRESULT Deliver(CWindowImpl& window, UINT message, WPARAM wParam, LPARAM lParam) {
        return window.WindowProc(message, wParam, lParam);
    }
};
