#include "dtm/fdtbase/StateTracker.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/IdGenerator.h"

#include <utility>

uint32_t CStateTracker::RegisterTransitionObserver(DTMState from, DTMState to, IStateObserver* observer) {
    return Register({from, to, observer});
}

uint32_t CStateTracker::RegisterStateObserver(DTMState state, IStateObserver* observer) {
    return Register({std::nullopt, state, observer});
}

uint32_t CStateTracker::Register(const Registration& registration) {
    const uint32_t id = GetIdGenerator().GetId();
    const CAutoLock lock(m_lock);
    m_registrations.emplace(id, registration);
    return id;
}

void CStateTracker::Unregister(uint32_t id) {
    const CAutoLock lock(m_lock);
    m_registrations.erase(id);
}

void CStateTracker::RemoveAll() {
    const CAutoLock lock(m_lock);
    m_registrations.clear();
}

bool CStateTracker::IsRegistered(uint32_t id) {
    const CAutoLock lock(m_lock);
    return m_registrations.contains(id);
}

void CStateTracker::Record(DTMState state, std::u16string_view reason) {
    const CAutoLock lock(m_lock);
    m_changes.push_back({m_lastState, state, std::u16string(reason)});
    m_lastState = state;
}

void CStateTracker::Notify() {
    {
        const CAutoLock lock(m_lock);
        if (std::exchange(m_delivering, true))
            return;
    }
    while (const auto change = TakeNextOrEndDelivery())
        Deliver(*change);
}

std::optional<CStateTracker::Change> CStateTracker::TakeNextOrEndDelivery() {
    const CAutoLock lock(m_lock);
    if (m_changes.empty()) {
        m_delivering = false;
        return std::nullopt;
    }
    Change next = std::move(m_changes.front());
    m_changes.pop_front();
    return next;
}

void CStateTracker::Deliver(const Change& change) {
    CAutoLock lock(m_lock);
    const auto snapshot = m_registrations;
    lock.Unlock();

    for (const auto& [id, registration] : snapshot) {
        IStateObserver* const observer = registration.observer;
        const bool matches =
            registration.to == change.to && registration.from.value_or(change.from) == change.from;
        // An observer that an earlier one has unregistered may be gone.
        if (matches && observer && IsRegistered(id))
            LogErrors([&] { observer->OnStateChanged(change.from, change.to, change.reason); });
    }
}
