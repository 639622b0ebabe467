// How threads and the clock of a test meet. Only platform/threads uses it.
#pragma once

#include "platform/com/Types.h"

namespace HeldClock {

/// While it is true, deadlines are reached only because the test turns the clock.
bool IsHeld();

/// The thread sleeps now or has ended: the clock may be able to move.
void TellThreadRests(DWORD thread);

} // namespace HeldClock
