// The FDT life cycle of one DTM instance.
#pragma once

#include "dtm/base/DTMCondition.h"
#include "dtm/fdtbase/StateTracker.h"
#include "platform/threads/CriticalSection.h"

#include <atomic>

enum class TransitionCheck : bool { Skip, Apply };

/// Starts in the state Up. Safe on any thread; reading the state never waits.
class CDTMStateMachine {
public:
    DTMState GetState() const { return m_state; }
    bool IsConditionAllowed(DTMCondition condition) const { return IsAllowedIn(m_state, condition); }
    /// No state allows a move to itself.
    bool IsTransitionAllowed(DTMState next) const;
    /// From SetCommunication until ReleaseCommunication, connected or not.
    bool IsCommunicationActive() const { return DTMStates::WithCommunication.Contains(m_state); }

    /// Moves the state, then has the tracker tell its observers. Throws CBaseException InvalidStateTransition
    /// for a move that is not allowed.
    void SetState(DTMState next, std::u16string_view reason = {},
                  TransitionCheck check = TransitionCheck::Apply);
    /// Moves the state and calls nobody: the observers hear of it with the tracker's next Notify. Being in
    /// that state already is no error here.
    void StoreState(DTMState next, std::u16string_view reason);

    CStateTracker& GetTracker() { return m_tracker; }

private:
    void Move(DTMState next, std::u16string_view reason, TransitionCheck check);

    CriticalSection m_lock; // held while the state is changed, so that the tracker records changes in order
    std::atomic<DTMState> m_state = DTMState::Up;
    CStateTracker m_tracker{DTMState::Up};
};
