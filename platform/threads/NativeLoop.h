// Where a toolkit's event loop meets the queue of the thread that it runs on. Pumping waits, PumpMessages and
// GetMessage run that loop; Sleep, plain waits and InvokeOn don't.
#pragma once

#include "platform/threads/Clock.h"
#include "platform/threads/Messages.h"

#include <optional>

/// Whether a request to quit is taken, or stays for the loop that owns the thread.
enum class QuitRequest { Take, Leave };

struct INativeLoop {
    /// What becomes of the user's keys and clicks.
    enum class Input { Deliver, Drop };

    /// From any thread, under the queue's lock: makes Run return, or the toolkit's own loop look at the
    /// queue.
    virtual void Wake() = 0;
    /// One round of the toolkit's loop, sleeping until `until` of the real clock at most. It takes nothing
    /// from the queue: the caller does that.
    virtual void Run(Clock::time_point until, Input input) = 0;
    /// Called in a catch block when the handler of a pumped message has thrown.
    virtual void ReportException() noexcept = 0;

protected:
    ~INativeLoop() = default;
};

/// For the calling thread; null detaches.
void AttachNativeLoop(INativeLoop* loop);

/// When the calling thread's queue has work next, by the real clock: long ago, at a timer's tick, or never.
Clock::time_point NextWork(QuitRequest quit);

/// Runs the calls of other threads, then takes the next message if there is one.
std::optional<MSG> TakeMessage(QuitRequest quit);
