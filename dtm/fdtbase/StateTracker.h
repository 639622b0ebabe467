// Tells observers about the DTM's changes of state.
#pragma once

#include "dtm/fdtbase/IStateObserver.h"
#include "platform/threads/CriticalSection.h"

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>

/// Safe on any thread, also from inside an observer. Changes are delivered in the order in which they
/// happened, one at a time, and each to its observers in the order of their registration. Observers are not
/// owned.
class CStateTracker {
public:
    explicit CStateTracker(DTMState initial)
        : m_lastState(initial) {}

    // Both give an id for Unregister.
    uint32_t RegisterTransitionObserver(DTMState from, DTMState to, IStateObserver* observer);
    /// For every entry into the state.
    uint32_t RegisterStateObserver(DTMState state, IStateObserver* observer);
    /// An unknown id is ignored. A call of the observer that is running on another thread is not waited for.
    void Unregister(uint32_t id);
    void RemoveAll();

    /// Queues a change. It calls nobody, so the state machine can do it under its lock.
    void Record(DTMState state, std::u16string_view reason);
    /// Delivers the queued changes. While a delivery is running, on this thread or another, it returns at
    /// once and leaves them to that one: waiting could block the frame's thread, which an observer may be
    /// calling.
    void Notify();

private:
    struct Registration {
        std::optional<DTMState> from;
        DTMState to;
        IStateObserver* observer;
    };
    struct Change {
        DTMState from;
        DTMState to;
        std::u16string reason;
    };

    uint32_t Register(const Registration& registration);
    std::optional<Change> TakeNextOrEndDelivery();
    void Deliver(const Change& change);
    bool IsRegistered(uint32_t id);

    CriticalSection m_lock; // guards what follows
    DTMState m_lastState;
    std::map<uint32_t, Registration> m_registrations;
    std::deque<Change> m_changes;
    bool m_delivering = false;
};
