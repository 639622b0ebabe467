// Mutual exclusion with a time-out.
#pragma once

#include "platform/threads/Waitable.h"

/// A lock with an owning thread, re-entrant, that can be waited for with a time-out. One whose owner ended
/// without releasing it counts as obtained by the next waiter.
class Mutex final : public Waitable {
public:
    Mutex();
    ~Mutex() override;
    /// False, and without effect, on a thread that does not own it.
    bool Release();
};
