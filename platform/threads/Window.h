// Windows that are never seen: the address at which a thread receives messages.
#pragma once

#include "platform/threads/Messages.h"

/// Base of an object bound to one hidden window. All its operations run on the thread that called Create,
/// which must dispatch messages.
class CWindowImpl {
public:
    CWindowImpl() = default;
    CWindowImpl(const CWindowImpl&) = delete;
    CWindowImpl& operator=(const CWindowImpl&) = delete;
    /// Destroys the window if it still exists.
    virtual ~CWindowImpl();

    /// Null when the window exists already.
    HWND Create();
    /// WM_DESTROY and WM_NCDESTROY, then nothing more. WM_CLOSE does the same by default.
    bool DestroyWindow();
    HWND Handle() const { return m_window; }

protected:
    /// True when the message was handled; everything else gets the default processing.
    virtual bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) = 0;

    /// Runs once the window is gone and the outermost of its messages has returned, never inside a nested
    /// one. The object may delete itself here.
    virtual void OnFinalMessage(HWND) {}

private:
    friend struct WindowAccess;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam);

    HWND m_window = nullptr;
    int m_depth = 0;
    HWND m_destroyed = nullptr;
};
