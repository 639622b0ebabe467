/*
 * Checks which state changes and conditions the DTM state machine allows, and how its tracker
 * delivers changes to observers. The fixture owns a machine and is itself the recorder, so
 * observers write what they hear into the fixture and a test compares the lines in order. Tests
 * jump to a starting state with the check skipped, and then use the checked call for the change
 * under test. Taking the record empties it, so each comparison covers only what happened since the
 * one before.
 */
#include "dtm/fdtbase/DTMStateMachine.h"

#include "dtm/base/BaseException.h"
#include "platform/threads/Wait.h"
#include "tests/support/Recorder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using enum DTMState;

namespace {

// Keeps only a reference to the recorder, which must outlive it. The reaction lets a test throw,
// or change the state again, from inside a delivery.
class Observer final : public IStateObserver {
public:
    Observer(
        Recorder& recorder, std::string name, std::function<void()> reaction = [] {})
        : m_recorder(recorder)
        , m_name(std::move(name))
        , m_reaction(std::move(reaction)) {}

    // The line is written before the reaction runs, so it is there even when the reaction throws.
    void OnStateChanged(DTMState previous, DTMState current, std::u16string_view reason) override {
        m_recorder.Tell(m_name + ' ' + ToUtf8(StateToString(previous)) + '>' + ToUtf8(StateToString(current)),
                        reason);
        m_reaction();
    }

private:
    Recorder& m_recorder;
    std::string m_name;
    std::function<void()> m_reaction;
};

class StateMachine : public testing::Test, public Recorder {
protected:
    void Force(DTMState state) { machine.SetState(state, {}, TransitionCheck::Skip); }

    CDTMStateMachine machine;
    // Refers into machine and therefore has to be declared after it, since members are initialised
    // in the order of declaration.
    CStateTracker& tracker = machine.GetTracker();
};

} // namespace

// Each state in the first list must be reachable from the one before it, so the order is part of
// the test. After Zombie the walk goes on with ExistingCreated, which shows that a finished
// machine can start again.
TEST_F(StateMachine, FollowsTheLifeCycleAndRefusesShortcuts) {
    for (const DTMState state :
         {NewCreated, NewEnabled, Running, Configured, CommunicationSet, GoingOnline, Online, GoingOffline,
          Online, CommunicationSet, Configured, Destroyed, Zombie, ExistingCreated, Running})
        ASSERT_NO_THROW(machine.SetState(state)) << ToUtf8(StateToString(state));

    const std::tuple<DTMState, DTMState, std::u16string> refused[] = {
        {Running, Zombie, u"Running -> Zombie"},
        {Configured, Online, u"Configured -> Online"},
        {Configured, Configured, u"Configured -> Configured"},
        {Online, Configured, u"Online -> Configured"},
        {Up, DTMState{40}, u"Up -> ?Unknown State?"},
    };
    // The exception is caught by hand because both its code and its description are compared. The
    // last row uses a state without a name, whose description must fall back to the placeholder.
    for (const auto& [from, to, description] : refused) {
        Force(from);
        try {
            machine.SetState(to);
            ADD_FAILURE() << ToUtf8(description);
        } catch (const CBaseException& error) {
            EXPECT_EQ(error.GetErrorCode(), ErrorCode::InvalidStateTransition);
            EXPECT_EQ(error.GetDescription(), description);
        }
        // A refused change must leave the state as it was.
        EXPECT_EQ(machine.GetState(), from);
    }
}

TEST_F(StateMachine, ADtmThatIsNotAliveCanOnlyBeInitialisedOrLoaded) {
    for (const DTMState state : {Up, Zombie}) {
        Force(state);
        // Only conditions 0 and 1 may pass. As the last expectation shows, 58 has no name, so the
        // loop also tries a number outside the known conditions.
        for (int32_t number = 0; number <= 58; ++number)
            EXPECT_EQ(machine.IsConditionAllowed(DTMCondition{number}), number < 2) << number;
    }
    EXPECT_EQ(ConditionToString(DTMCondition{58}), u"? Unknown Condition ?");
}

TEST_F(StateMachine, ObserversHearTheirChangesInTheOrderOfRegistration) {
    Observer failing(*this, "failing", [] { throw 1; });
    Observer transition(*this, "transition");
    Force(Configured);
    // The first observer throws on every call, yet the transition observer registered after it
    // must still be told. The null observer in between must do no harm.
    const uint32_t id = tracker.RegisterStateObserver(CommunicationSet, &failing);
    tracker.RegisterStateObserver(CommunicationSet, nullptr);
    tracker.RegisterTransitionObserver(Configured, CommunicationSet, &transition);

    machine.SetState(CommunicationSet);
    machine.SetState(GoingOnline);
    // The reason is appended without a separator, so its leading space is what parts it from the
    // state names. The transition observer stays silent, because this change comes from
    // GoingOnline and not from Configured.
    machine.SetState(CommunicationSet, u" why");
    EXPECT_THAT(TakeTold(),
                ElementsAre("failing Configured>CommunicationSet", "transition Configured>CommunicationSet",
                            "failing GoingOnline>CommunicationSet why"));

    tracker.Unregister(id);
    // Giving up an id a second time must be harmless.
    tracker.Unregister(id);
    machine.SetState(GoingOnline);
    machine.SetState(CommunicationSet);
    EXPECT_THAT(TakeTold(), IsEmpty());
}

TEST_F(StateMachine, AChangeMadeDuringADeliveryWaitsItsTurnAndBlocksNobody) {
    uint32_t removed = 0;
    // The reaction gives up its own second registration and asks for two more changes, one of them
    // from another thread. Hence "first" is heard once, and "second" hears GoingOnline before
    // Online although the machine was changed in between.
    Observer first(*this, "first", [&] {
        tracker.Unregister(removed);
        machine.SetState(Online);
        // As the frame does, when it calls the DTM from inside the event that another thread is sending.
        const Thread frame([&] { machine.SetState(GoingOffline); });
        // The wait has no limit, so a tracker that held a lock during delivery would hang the test
        // here.
        WaitPumpingMessages(frame, INFINITE);
    });
    Observer second(*this, "second");
    Force(CommunicationSet);
    tracker.RegisterStateObserver(GoingOnline, &first);
    // The same observer is registered twice, and the lambda captured this variable by reference
    // because the id is known only now.
    removed = tracker.RegisterStateObserver(GoingOnline, &first);
    for (const DTMState state : {GoingOnline, Online, GoingOffline})
        tracker.RegisterStateObserver(state, &second);

    machine.SetState(GoingOnline);
    EXPECT_THAT(TakeTold(),
                ElementsAre("first CommunicationSet>GoingOnline", "second CommunicationSet>GoingOnline",
                            "second GoingOnline>Online", "second Online>GoingOffline"));
}
