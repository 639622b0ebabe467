/*
 * Implements a re-entrant mutex as an owner and a depth behind the common waiting interface; owner
 * 0 means free. Release and AbandonMutexes clear the owner and end waits under signalLock, then
 * wake the released threads once the lock is free. A list of existing mutexes lets AbandonMutexes
 * find those that an ending thread still owns.
 */
#include "platform/threads/Mutexes.h"
#include "platform/threads/WaitState.h"

#include "platform/threads/Messages.h"

#include <iterator>

namespace {

struct MutexState final : Waitable::State {
    bool IsSignalledFor(DWORD thread) const override { return owner == 0 || owner == thread; }
    void Obtain(DWORD thread) override {
        owner = thread;
        ++depth;
    }

    DWORD owner = 0;
    int depth = 0;
};

/// All existing mutexes; use it under the lock. It is never destroyed, because threads may still end during
/// static destruction.
std::vector<MutexState*>& Mutexes() {
    static auto& mutexes = *std::make_unique<std::vector<MutexState*>>().release();
    return mutexes;
}

} // namespace

Mutex::Mutex()
    : Waitable(std::make_shared<MutexState>()) {
    const std::lock_guard lock(signalLock);
    Mutexes().push_back(static_cast<MutexState*>(Shared().get()));
}

Mutex::~Mutex() {
    const std::lock_guard lock(signalLock);
    // The list holds raw pointers, so the entry must go while the base class still keeps the state
    // alive.
    std::erase(Mutexes(), Shared().get());
}

bool Mutex::Release() {
    const DWORD thread = GetCurrentThreadId();
    Released released;
    {
        const std::lock_guard lock(signalLock);
        auto& state = static_cast<MutexState&>(*Shared());
        if (state.owner != thread)
            return false;
        // After three obtains the first two releases leave depth 2 and 1, and only the third frees
        // the mutex.
        if (--state.depth > 0)
            return true;
        state.owner = 0;
        released = EndWaits(state);
    }
    Wake(released);
    return true;
}

void AbandonMutexes(DWORD thread) {
    Released released;
    {
        const std::lock_guard lock(signalLock);
        for (MutexState* mutex : Mutexes()) {
            if (mutex->owner != thread)
                continue;
            mutex->owner = 0;
            mutex->depth = 0;
            std::ranges::move(EndWaits(*mutex), std::back_inserter(released));
        }
    }
    Wake(released);
}
