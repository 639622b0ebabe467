// What stands behind a thread: where it sleeps, and what other threads have left for it. Only
// platform/threads uses it.
#pragma once

#include "platform/threads/Clock.h"
#include "platform/threads/Messages.h"
#include "platform/threads/NativeLoop.h"
#include "platform/threads/Wait.h"
#include "platform/threads/WindowTimers.h"

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <unordered_map>
#include <vector>

class CWindowImpl;

constexpr auto Never = Clock::time_point::max();

/// One for each thread, with a lock of its own, so that pairs of threads talk side by side. No lock is held
/// while it calls out.
class ThreadQueue : public std::enable_shared_from_this<ThreadQueue> {
public:
    /// Runs once on the thread: with true in its turn, with false when the thread ended first.
    using Call = std::function<void(bool inTime)>;

    using Quit = QuitRequest;

    /// For a thread about to start: it counts as awake from now on. A thread that others started gets its
    /// queue with its first call of Current.
    static std::shared_ptr<ThreadQueue> Create();
    static ThreadQueue& Current();
    static DWORD CurrentId();
    /// Null when the thread has ended.
    static std::shared_ptr<ThreadQueue> Find(DWORD thread);
    static std::shared_ptr<ThreadQueue> Find(HWND window);

    explicit ThreadQueue(DWORD id);

    DWORD Id() const { return m_id; }
    /// Set when the thread has done its very last work.
    Event& Ended() { return m_ended; }

    // From any thread.

    void Wake();
    bool Post(Call call);
    /// False when the window that the message is for is gone.
    bool Post(const MSG& message);

    // From its own thread.

    /// Makes this the queue of the calling thread.
    void Adopt();
    /// Sleeps until Wake, which may have come before, or the deadline; may also end early. Threads sleep here
    /// and in ParkInNativeLoop, nowhere else.
    void Park(Clock::time_point until);
    /// The same for a thread that is dispatching: it sleeps in the toolkit's loop, if one is attached.
    void ParkInNativeLoop(Clock::time_point until, INativeLoop::Input input);
    /// One round of that loop without sleeping.
    void RunNativeLoop(INativeLoop::Input input);
    void Attach(INativeLoop* loop);
    INativeLoop* NativeLoop() const { return m_loop; }
    bool HasWork(Quit quit);
    size_t CountPosted();
    /// Runs the oldest call from another thread; false when there is none.
    bool RunCall();
    /// Runs all calls, then takes the next message; of the timers' ticks only one that was due by then.
    std::optional<MSG> Take(Quit quit, Clock::time_point ticksDueBy = Never);
    void RequestQuit(int exitCode);
    void AtEnd(std::function<void()> function);
    /// Runs what AtEnd was given, then refuses everything new.
    void Close();
    /// The thread's very last work; also for one that could not be started.
    void End();

    HWND AddWindow(CWindowImpl& window);
    /// Drops its timers and the messages still queued for it. False when it was gone.
    bool RemoveWindow(HWND window);
    CWindowImpl* FindWindow(HWND window);

    bool SetTimer(HWND window, WPARAM id, Clock::duration period);
    bool KillTimer(HWND window, WPARAM id);
    Clock::time_point NextTick() const;

    // For the clock of a test.

    /// The next moment at which another thread wants to wake; nothing while one of them is awake.
    std::optional<Clock::time_point> OthersSleepUntil() const;
    static void WakeSleepers(Clock::time_point due);

private:
    /// Under the lock.
    void MarkWoken();

    const DWORD m_id;
    Event m_ended{Event::Reset::Manual};
    std::vector<std::function<void()>> m_atEnd; // its own thread only

    mutable std::mutex m_lock; // guards everything below
    std::condition_variable m_wake;
    INativeLoop* m_loop = nullptr; // only its own thread changes it, and so reads it without the lock
    bool m_woken = false;
    std::optional<Clock::time_point> m_sleepsUntil;
    bool m_closed = false;
    std::deque<Call> m_calls;
    std::deque<MSG> m_posted;
    std::optional<int> m_quit;
    std::unordered_map<HWND, CWindowImpl*> m_windows;
    WindowTimers m_timers;
    uint32_t m_lastWindow = 0;
};
