// The states of the FDT life cycle.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

enum class DTMState : int32_t {
    Up,
    NewCreated,
    NewEnabled,
    ExistingCreated,
    Running,
    Configured,
    GoingOffline,
    Online,
    GoingOnline,
    Destroyed,
    CommunicationSet,
    Zombie,
};

/// The enumerator's name; "?Unknown State?" for any other number.
std::u16string_view StateToString(DTMState state);

/// A set of states, for the tables that say what is allowed when.
class DTMStates {
public:
    constexpr DTMStates(std::initializer_list<DTMState> states) {
        for (const DTMState state : states)
            m_bits |= 1U << static_cast<int32_t>(state);
    }
    constexpr DTMStates operator|(DTMStates other) const {
        other.m_bits |= m_bits;
        return other;
    }
    constexpr bool Contains(DTMState state) const {
        return state >= DTMState::Up && state <= DTMState::Zombie &&
               (m_bits >> static_cast<int32_t>(state) & 1U);
    }

    /// The DTM has the frame's communication channel.
    static const DTMStates WithCommunication;
    /// The same, unless the connection is being closed.
    static const DTMStates WhileExchanging;
    /// From this state on, until the DTM is deleted or released.
    static const DTMStates FromConfigured;
    static const DTMStates FromRunning;

private:
    uint32_t m_bits = 0;
};

inline constexpr DTMStates DTMStates::WhileExchanging{DTMState::Online, DTMState::GoingOnline,
                                                      DTMState::CommunicationSet};
inline constexpr DTMStates DTMStates::WithCommunication = DTMStates{DTMState::GoingOffline} | WhileExchanging;
inline constexpr DTMStates DTMStates::FromConfigured = DTMStates{DTMState::Configured} | WithCommunication;
inline constexpr DTMStates DTMStates::FromRunning = DTMStates{DTMState::Running} | FromConfigured;
