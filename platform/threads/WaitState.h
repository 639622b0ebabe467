// The state behind whatever can be waited for. Only platform/threads uses it.
#pragma once

#include "platform/threads/Wait.h"

#include <mutex>
#include <vector>

class PendingWait;
class ThreadQueue;

/// Guards every state below: a wait looks at all its objects in one moment. Held for a few instructions only.
extern std::mutex signalLock;

struct Waitable::State {
    State() = default;
    State(const State&) = delete;
    State& operator=(const State&) = delete;
    virtual ~State() = default;

    virtual bool IsSignalledFor(DWORD thread) const = 0;
    virtual void Obtain(DWORD thread) = 0;

    std::vector<PendingWait*> waits; // the longest waiting first
};

/// The threads whose waits ended; they are woken without the lock, and may have destroyed the object by then.
using Released = std::vector<std::shared_ptr<ThreadQueue>>;

/// Under the lock: ends the waits that the object's new state allows.
Released EndWaits(Waitable::State& object);
void Wake(const Released& threads);
