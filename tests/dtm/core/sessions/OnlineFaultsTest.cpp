/*
 * Each test starts with the online control open and then spoils the line or the transmitter.
 * Inject makes whole exchanges fail, distortion alters a reply after the transmitter has acted,
 * and afterExchange picks the moment for a fault. What the transmitter holds is read from state,
 * and what the user was told from dialogs and errors. Both matter, since a write can arrive
 * although its reply does not.
 */
#include "tests/support/HostedDtm.h"

using namespace testing;
using namespace Transmitter;
using Simulation::Fault;
using Simulation::HartLine;

namespace {

class OnlineFaults : public HostedDtm {
protected:
    void SetUp() override {
        StartOnline();
        OpenOnlineView();
    }
    /// While the transmitter cannot be read, the control sends one request a cycle.
    void ReadStatus() {
        Manage(OnlineView, Action::ReadParameter, u"76");
        Settle();
    }
};

TEST_F(OnlineFaults, AnIdentityCheckWithoutAnAnswerIsRepeatedAndToldOnce) {
    Edit(OnlineView, primary_damping_value, u"4");
    line.Inject(Fault::NoReply, HartLine::Always);
    Apply(OnlineView);
    for (int cycle = 0; cycle < 3; ++cycle)
        ReadStatus();
    // Each also passes on an empty list, so together with the next line this allows no dialog or
    // one, but not one a cycle.
    EXPECT_THAT(dialogs, Each(HasSubstr("not of the expected type")));
    EXPECT_THAT(dialogs, SizeIs(Le(1)));
    commands.clear();
    for (int cycle = 0; cycle < 3; ++cycle)
        ReadStatus();
    // Three cycles may cost three requests at most, one for each.
    EXPECT_THAT(commands, SizeIs(Le(3)));

    line.Repair();
    // Another number than the 4 above, so that the check below can tell this apply from the failed
    // one.
    Edit(OnlineView, primary_damping_value, u"5");
    Apply(OnlineView);
    EXPECT_EQ(state.damping, 5);
}

TEST_F(OnlineFaults, RefusedAccessCodesAreToldAlsoWhenTheFirstReadingHasFailed) {
    state.settings.accessCodeA = state.settings.accessCodeB = {9, 9};
    ASSERT_TRUE(frame.Disconnect() && frame.Connect());
    line.Inject(Fault::NoReply, HartLine::Always);
    ReadStatus();
    line.Repair();
    // The failed first reading may have left messages of its own, and the exact match below must
    // see those of the second alone.
    errors.clear();
    ReadStatus();
    EXPECT_THAT(errors, ElementsAre(HasSubstr("refuses the access codes")));
}

TEST_F(OnlineFaults, ADeviceOfAnotherTypeStaysRefused) {
    Simulation::SimulatedTransmitter other({.deviceType = 47});
    line.Replace(other);
    ASSERT_TRUE(frame.Disconnect() && frame.Connect());
    Edit(OnlineView, primary_damping_value, u"4");
    for (int cycle = 0; cycle < 3; ++cycle) {
        Apply(OnlineView);
        ReadStatus();
    }
    // The 4 was applied three times and must not have reached this transmitter, whose damping is
    // still 0.5.
    EXPECT_EQ(other.State().damping, 0.5);
    EXPECT_THAT(dialogs, SizeIs(1));
    // Put back before the local transmitter goes out of scope.
    line.Replace(device);
}

TEST_F(OnlineFaults, ARerangeWhoseReplyWasLostIsNotUndoneByTheNext) {
    line.distortion = [lost = false](Simulation::Telegram& reply) mutable {
        // The exchange runs for command 35 alone, so just the first such reply is spoilt. As 36 it
        // no longer answers its request, although the range is already written.
        if (reply.command == 35 && !std::exchange(lost, true))
            ++reply.command;
    };
    const auto rerange = [this](ParameterId rangeValue, std::u16string_view pressure) {
        SetItem(u"BeginCalibration");
        Edit(OnlineView, rangeValue, pressure);
        // The entry has to be in the working buffer before the command is sent, and all of it lies
        // between the begin and the end of the calibration.
        SetItem(u"ApplyToWorkingBuffer");
        Manage(OnlineView, Action::HartCommand,
               u"<CommandIdentifier commandNumber='35' commandTransaction='0' />");
        Settle();
        SetItem(u"EndCalibration");
    };
    rerange(primary_lower_range_value, u"40");
    // Makes sure that the first write did arrive: 40 mbar are 4000 Pa. Command 35 carries both
    // range values, so the next one would undo this if it sent an outdated lower value.
    ASSERT_NEAR(state.lowerRange, 4000, 0.1);
    rerange(primary_upper_range_value, u"360");
    EXPECT_NEAR(state.lowerRange, 4000, 0.1);
}

TEST_F(OnlineFaults, TheFactoryModeIsLeftAlsoWhenItWasNotConfirmed) {
    constexpr uint8_t unknownCode = 99;
    const std::function<void(Simulation::Telegram&)> distortions[] = {
        [](auto& reply) { ++reply.command; },
        [](auto& reply) { reply.firstStatus = unknownCode; },
    };
    for (const auto& distort : distortions) {
        // Otherwise the reset of the first pass would satisfy the check in the second.
        commands.clear();
        // The order and the reset are confirmed without data.
        line.distortion = [&, done = false](Simulation::Telegram& reply) mutable {
            // Spares the replies that come before the transmitter is in its factory mode, and
            // spoils the first one after that.
            if (reply.command == 127 && state.offline && !std::exchange(done, true))
                distort(reply);
        };
        Edit(OnlineView, M1_Display, u"128");
        Apply(OnlineView);
        EXPECT_THAT(commands, Contains(42));
        EXPECT_FALSE(state.offline);
    }
}

TEST_F(OnlineFaults, AFailedResetIsTold) {
    afterExchange = [this](uint8_t) {
        // Waits until the display is written and no reset was sent yet, then lets one exchange
        // fail, so the fault falls behind the write.
        if (state.display & 0x80 && std::ranges::count(commands, 42) == 0)
            line.Inject(Fault::CommunicationError, 1);
    };
    Edit(OnlineView, M1_Display, u"128");
    Apply(OnlineView);
    // Without this the test could pass although the reset had worked.
    ASSERT_TRUE(state.offline);
    // Either list will do: the test asks that the user is told, not how.
    errors.insert(errors.end(), dialogs.begin(), dialogs.end());
    EXPECT_THAT(errors, Contains(ContainsRegex("reset|factory")));
}

TEST_F(OnlineFaults, TheConfigurationTakesNoValueFromAReplyThatWasCutShort) {
    CloseView(OnlineView);
    Settle();
    state.upperRange = 30000;
    state.damping = 4;
    line.distortion = [](Simulation::Telegram& reply) {
        // The three bytes left do not reach the new range and damping, so the configuration must
        // keep its 0.50 and 400 below.
        if (reply.command == 15)
            reply.data.resize(3);
    };
    OpenOnlineView();
    EXPECT_EQ(Shown(OfflineView, primary_damping_value), "0.50");
    EXPECT_EQ(Shown(OfflineView, primary_upper_range_value), "400.0000");

    // Nothing says that the transmitter has the value that the page still holds.
    Edit(OnlineView, primary_upper_range_value, u"400");
    line.distortion = nullptr;
    Apply(OnlineView);
    // The typed 400 mbar equal what the page showed before, yet they must be written, since the
    // transmitter had 30000 Pa.
    EXPECT_EQ(state.upperRange, 40000);
    ReadStatus();
    EXPECT_EQ(Shown(OfflineView, primary_damping_value), "4.00");
}

/// Offline too, where a download would turn an offset of 10 mbar into one of 10 inH2O.
TEST_F(OnlineFaults, AnOfflineModeThatIsTakenBackLeavesTheUnitAlone) {
    state.primary.offset = 10;
    ASSERT_TRUE(frame.Run(Transfer::Upload));
    // The way through mode 240 and back must leave no other unit behind.
    Edit(OfflineView, primary_output_transfer_function, u"240");
    Edit(OfflineView, primary_output_transfer_function, u"0");
    Apply(OfflineView);
    ASSERT_TRUE(frame.Run(Transfer::Download));
    EXPECT_EQ(state.primary.GetUnit().code, Simulation::UnitCode::Millibar);
    EXPECT_EQ(state.primary.offset, 10);
}

} // namespace
