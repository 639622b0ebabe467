// The timers of one thread's windows. Only platform/threads uses it.
#pragma once

#include "platform/threads/Clock.h"
#include "platform/threads/Messages.h"

#include <map>
#include <optional>

/// Guarded by the lock of the thread's queue. A tick is never queued: it is made when it is taken, so a timer
/// has at most one pending, and none once it is killed.
class WindowTimers {
public:
    void Set(HWND window, WPARAM id, Clock::duration period);
    bool Kill(HWND window, WPARAM id);
    void KillAll(HWND window);

    /// The largest time point when there is no timer.
    Clock::time_point NextDue() const;
    /// The tick that has waited longest, if it was due by then; its timer's next period starts now.
    std::optional<MSG> TakeTick(Clock::time_point dueBy);

private:
    struct Timer {
        Clock::duration period;
        Clock::time_point due;
    };

    std::map<std::pair<HWND, WPARAM>, Timer> m_timers;
};
