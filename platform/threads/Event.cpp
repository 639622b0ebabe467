/*
 * Keeps an event's flag in a state object that waits query and consume through IsSignalledFor and
 * Obtain. Set raises the flag and ends waits under signalLock, then wakes the released threads
 * once the lock is free.
 */
#include "platform/threads/WaitState.h"

namespace {

struct EventState final : Waitable::State {
    EventState(Event::Reset resetMode, bool signalled)
        : reset(resetMode)
        , set(signalled) {}

    bool IsSignalledFor(DWORD) const override { return set; }
    void Obtain(DWORD) override {
        // A manual event stays set, however many waiters obtain it.
        if (reset == Event::Reset::Auto)
            set = false;
    }

    const Event::Reset reset;
    bool set;
};

} // namespace

Event::Event(Reset reset, bool signalled)
    : Waitable(std::make_shared<EventState>(reset, signalled)) {}

void Event::Set() {
    const auto state = Shared(); // a released waiter may destroy the event at once
    Released released;
    {
        const std::lock_guard lock(signalLock);
        static_cast<EventState&>(*state).set = true;
        released = EndWaits(*state);
    }
    Wake(released);
}

void Event::Clear() {
    const std::lock_guard lock(signalLock);
    static_cast<EventState&>(*Shared()).set = false;
}
