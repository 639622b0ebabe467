#include "dtm/fdtbase/DTMStateMachine.h"

#include "dtm/base/BaseException.h"

namespace {

constexpr DTMStates SuccessorsOf(DTMState state) {
    using enum DTMState;
    switch (state) {
    case Up:
    case Zombie:
        return {NewCreated, ExistingCreated};
    case NewCreated:
        return {NewEnabled};
    case NewEnabled:
        return {Running, Zombie};
    case ExistingCreated:
        return {Running};
    case Running:
        return {Configured};
    case Configured:
        return {Destroyed, CommunicationSet, Zombie};
    case CommunicationSet:
        return {Configured, GoingOnline};
    case GoingOnline:
    case GoingOffline:
        return {Online, CommunicationSet};
    case Online:
        return {GoingOffline, CommunicationSet};
    case Destroyed:
        return {Zombie};
    }
    return {};
}

} // namespace

bool CDTMStateMachine::IsTransitionAllowed(DTMState next) const {
    return SuccessorsOf(m_state).Contains(next);
}

void CDTMStateMachine::SetState(DTMState next, std::u16string_view reason, TransitionCheck check) {
    CAutoLock lock(m_lock);
    Move(next, reason, check);
    lock.Unlock();
    m_tracker.Notify();
}

void CDTMStateMachine::StoreState(DTMState next, std::u16string_view reason) {
    const CAutoLock lock(m_lock);
    if (m_state != next)
        Move(next, reason, TransitionCheck::Apply);
}

void CDTMStateMachine::Move(DTMState next, std::u16string_view reason, TransitionCheck check) {
    if (check == TransitionCheck::Apply && !IsTransitionAllowed(next))
        throw CBaseException(
            ErrorCode::InvalidStateTransition,
            std::u16string(StateToString(m_state)).append(u" -> ").append(StateToString(next)));
    if (m_state.exchange(next) != next)
        m_tracker.Record(next, reason);
}
