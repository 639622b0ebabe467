// Starts threads that have a message queue.
#pragma once

#include "platform/com/Types.h"
#include "platform/threads/Waitable.h"

#include <functional>

class ThreadQueue;

/// A running thread; waiting for it waits for its end. Letting go of the object lets the thread run on.
class Thread final : public Waitable {
public:
    /// Throws std::system_error when no thread can be started. An exception that leaves the body ends the
    /// program.
    explicit Thread(std::function<void()> body);
    DWORD Id() const { return m_id; }

private:
    Thread(const std::shared_ptr<ThreadQueue>& queue, std::function<void()> body);

    DWORD m_id = 0;
};

namespace Threading {
/// Starts a thread; null when the system has none to give.
std::unique_ptr<Thread> BeginThread(std::function<void()> body);
} // namespace Threading
