// A second thread for tests, which serves calls from other threads.
#pragma once

#include "platform/threads/Messages.h"
#include "platform/threads/Wait.h"

/// Dispatches its messages until it is told to quit, at the latest when this object is destroyed.
class ServingThread {
public:
    ServingThread() = default;
    ServingThread(const ServingThread&) = delete;
    ServingThread& operator=(const ServingThread&) = delete;
    ~ServingThread() { Quit(); }

    void Quit() {
        PostThreadMessage(Id(), WM_QUIT);
        WaitPumpingMessages(m_thread, INFINITE);
    }
    DWORD Id() const { return m_thread.Id(); }

private:
    Thread m_thread{[] {
        MSG message;
        while (GetMessage(message))
            DispatchMessage(message);
    }};
};
