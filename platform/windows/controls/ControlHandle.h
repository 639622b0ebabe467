// The base of the typed views of a window handle.
#pragma once

#include "platform/windows/WindowFunctions.h"

/// Owns nothing and costs nothing: make one where it is needed, as in CEdit(window).SetModify(false). With a
/// null or dead handle, or one of another kind, every method does nothing and answers false, 0, "" or "none".
class CControlHandle {
public:
    CControlHandle() = default;
    explicit CControlHandle(HWND window)
        : m_window(window) {}

    HWND Handle() const { return m_window; }

private:
    HWND m_window = nullptr;
};
