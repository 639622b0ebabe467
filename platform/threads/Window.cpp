/*
 * Registers an object as a window with the current thread's queue and passes messages to its
 * handler, counting nested calls so that the final notice comes after the outermost one.
 */
#include "platform/threads/Window.h"

#include "platform/threads/ThreadQueue.h"

#include <exception>
#include <utility>

CWindowImpl::~CWindowImpl() {
    if (const auto thread = ThreadQueue::Find(m_window))
        thread->RemoveWindow(m_window);
}

HWND CWindowImpl::Create() {
    if (m_window)
        return nullptr;
    m_window = ThreadQueue::Current().AddWindow(*this);
    return m_window;
}

bool CWindowImpl::DestroyWindow() {
    if (!ThreadQueue::Current().RemoveWindow(m_window))
        return false;
    WindowProc(WM_DESTROY, 0, 0);
    WindowProc(WM_NCDESTROY, 0, 0);
    return true;
}

LRESULT CWindowImpl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
    LRESULT result = 0;
    std::exception_ptr error;
    ++m_depth;
    try {
        if (!ProcessWindowMessage(message, wParam, lParam, result) && message == WM_CLOSE)
            DestroyWindow();
    } catch (...) {
        error = std::current_exception();
    }
    --m_depth;
    // When WM_CLOSE at depth 1 calls DestroyWindow, the nested WM_NCDESTROY leaves the depth at 1,
    // so the handle waits in m_destroyed until WM_CLOSE brings it to 0. A handler's exception is
    // held back until this is done.
    if (message == WM_NCDESTROY)
        m_destroyed = std::exchange(m_window, nullptr);
    if (m_destroyed && m_depth == 0)
        OnFinalMessage(std::exchange(m_destroyed, nullptr)); // the object may be gone now
    if (error)
        std::rethrow_exception(error);
    return result;
}
