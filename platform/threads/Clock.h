// The one clock that ticks, time-outs, timers and sleeping ask.
#pragma once

#include "platform/com/Types.h"

#include <chrono>

using Clock = std::chrono::steady_clock;

/// The time that waits and timers go by.
Clock::time_point Now();

/// Milliseconds; wraps after 2^32.
DWORD GetTickCount();

/// Blocks the calling thread without serving its messages. 0 only yields the processor.
void Sleep(DWORD milliseconds);

/// Lets a test hold the clock and turn it, so that it never sleeps. While one exists, time stands still but
/// for Turn; it is made before the threads that it shall govern. When the thread that made it sleeps, the
/// clock turns by as much; when it waits pumping messages, the clock moves to the next deadline whenever all
/// other threads rest. One at a time.
class TestClock {
public:
    TestClock();
    TestClock(const TestClock&) = delete;
    TestClock& operator=(const TestClock&) = delete;
    ~TestClock();

    /// Moves on deadline by deadline, each time only when every other thread waits, and goes on dispatching
    /// the calling thread's own messages and calls meanwhile.
    void Turn(DWORD milliseconds);
};
