// Things that a thread can wait for.
#pragma once

#include "platform/com/Types.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <span>

constexpr DWORD INFINITE = 0xFFFFFFFF;
constexpr DWORD WAIT_OBJECT_0 = 0;
constexpr DWORD WAIT_TIMEOUT = 258;

class ThreadQueue;

/// The state behind an event, a mutex or a thread; only the waits look into it.
class Waitable {
public:
    Waitable(const Waitable&) = delete;
    Waitable& operator=(const Waitable&) = delete;
    virtual ~Waitable();

    struct State;
    const std::shared_ptr<State>& Shared() const { return m_state; }

protected:
    explicit Waitable(std::shared_ptr<State> state);

private:
    std::shared_ptr<State> m_state;
};

/// An event that resets itself releases one waiter and is clear again; a manual one releases all that wait at
/// the moment when it is set, even when it is reset at once. A thread that is dispatching messages in its
/// wait at that moment isn't among them.
class Event final : public Waitable {
public:
    enum class Reset { Auto, Manual };

    explicit Event(Reset reset, bool signalled = false);
    void Set();
    void Clear();
};

/// A lock with an owning thread, re-entrant, that can be waited for with a time-out. One whose owner ended
/// without releasing it counts as obtained by the next waiter.
class Mutex final : public Waitable {
public:
    Mutex();
    ~Mutex() override;
    /// False, and without effect, on a thread that does not own it.
    bool Release();
};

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

using WaitList = std::span<const Waitable* const>;

/// The position of what was signalled, the lowest when several are (0 when all are waited for); else
/// WAIT_TIMEOUT.
DWORD WaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds);
DWORD WaitForSingleObject(const Waitable& object, DWORD milliseconds);

/// As above, and also ends with the number of objects when the calling thread has messages to dispatch. Take
/// them with PeekMessage: PumpMessages leaves a quit request, which would end the next wait at once.
DWORD MsgWaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds);

/// Dispatches every message queued for the calling thread. Keyboard and mouse messages (0x100 to 0x108, 0x200
/// to 0x20D) are thrown away, not postponed; a quit request stays for the loop that owns the thread. What a
/// message's handler throws is dropped.
void PumpMessages();

/// Waits while the thread goes on serving its windows and objects; the time-out is for the whole wait.
/// Threads that own windows or objects wait with this and with nothing else.
DWORD WaitPumpingMessages(WaitList objects, bool all, DWORD milliseconds);
DWORD WaitPumpingMessages(const Waitable& object, DWORD milliseconds);

namespace Threading {
/// Starts a thread; null when the system has none to give.
std::unique_ptr<Thread> BeginThread(std::function<void()> body);
} // namespace Threading
