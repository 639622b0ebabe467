// How threads and the clock of a test meet. Only platform/threads uses it.
#pragma once

#include "platform/threads/Clock.h"

namespace HeldClock {

/// While it is true, deadlines are reached only because the test turns the clock.
bool IsHeld();
bool IsHeldByCaller();
/// For the thread that holds the clock, while all others rest: wakes those whose deadline is reached.
void MoveTo(Clock::time_point time);

/// The thread sleeps now or has ended: the clock may be able to move.
void TellThreadRests(DWORD thread);

} // namespace HeldClock
