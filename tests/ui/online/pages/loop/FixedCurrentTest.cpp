// Whatever happens, neither page leaves the loop current fixed or the control locked.
#include "tests/ui/online/pages/loop/LoopCurrentFixture.h"

using namespace testing;
using Simulation::Fault;
using Simulation::HartLine;

namespace {

struct FixingPage {
    const char* name;
    std::u16string_view label;
    /// Leads to the step before the command.
    void (*prepare)(const ControlDriver&);
    std::u16string_view fixButton;
    /// Ends the run after a failure.
    std::u16string_view giveUpButton;
    const char* failureEntry;
};

const FixingPage Pages[] = {
    {"LoopTest", u"Loop Test", [](const ControlDriver& control) { control.Click(u"Override Measurement"); },
     u"Apply", u"Cancel", "Analog Override"},
    {"DacTrim", u"Scaled D/A Trim",
     [](const ControlDriver& control) {
         for (int step = 0; step < 2; ++step) {
             control.Click(u"Next");
             control.Wait(500);
         }
     },
     u"Next", u"OK", "Scaled Digital to Analog Calibration Failed. "},
};

class FixedCurrent : public LoopCurrentFixture, public WithParamInterface<FixingPage> {
protected:
    void SetUp() override {
        LoopCurrentFixture::SetUp();
        online.GoTo(GetParam().label);
        GetParam().prepare(online);
    }
    void Fix() const { Press(GetParam().fixButton); }
    void FixAndCheck() const {
        Fix();
        ASSERT_EQ(state.loop.FixedAt(), 4);
    }
    void ExpectReleasedAndUnlocked() const {
        EXPECT_EQ(state.loop.FixedAt(), std::nullopt);
        EXPECT_TRUE(IsTreeEnabled());
        EXPECT_TRUE(AreButtonsEnabled());
    }
    void Close() {
        ASSERT_TRUE(online.Close());
        LetWorkerGo();
    }
};

TEST_P(FixedCurrent, HoldsTheUserOnThePageUntilCancelReleasesIt) {
    FixAndCheck();
    online.Wait(20'000);
    EXPECT_FALSE(IsTreeEnabled());
    EXPECT_TRUE(AreButtonsEnabled());
    Press(u"Cancel");
    ExpectReleasedAndUnlocked();
    EXPECT_THAT(dialogs, IsEmpty());
    Press(u"Cancel");
    EXPECT_FALSE(online.IsOpen());
    EXPECT_THAT(sent, ElementsAre(Sent{40, 4}, Sent{40, 0}));
}

TEST_P(FixedCurrent, ARefusalIsLoggedAndNeedsNoRelease) {
    state.writeProtected = true;
    Fix();
    online.SavePicture(std::string(GetParam().name) + "-refused");
    EXPECT_THAT(LogEntries(), ElementsAre(AllOf(StartsWith(GetParam().failureEntry), HasSubstr("rotect"))));
    if (GetParam().giveUpButton == u"OK")
        Press(u"OK");
    ExpectReleasedAndUnlocked();
    Close();
    EXPECT_THAT(sent, ElementsAre(Sent{40, 4}));
}

TEST_P(FixedCurrent, ALostReplyIsAFailureAndTheCurrentIsReleasedAllTheSame) {
    line.Inject(Fault::NoReply, HartLine::Always);
    Fix();
    online.Wait(3000);
    line.Repair();
    ASSERT_EQ(state.loop.FixedAt(), 4);
    EXPECT_THAT(LogEntries(), ElementsAre(AllOf(StartsWith(GetParam().failureEntry), HasSubstr("No valid"))));
    online.SavePicture(std::string(GetParam().name) + "-no-reply");
    Press(GetParam().giveUpButton);
    ExpectReleasedAndUnlocked();
}

TEST_P(FixedCurrent, ACommandThatIsNotAcceptedIsToldAndCanBeRepeated) {
    SetItem(u"MaxNumberOfWorkerQueueItems", u"0");
    Fix();
    EXPECT_THAT(dialogs, ElementsAre(StartsWith("Nothing was sent")));
    EXPECT_TRUE(AreButtonsEnabled());
    LetWorkerGo();
    FixAndCheck();
}

TEST_P(FixedCurrent, ClosingReleasesIt) {
    FixAndCheck();
    Close();
    EXPECT_THAT(sent, ElementsAre(Sent{40, 4}, Sent{40, 0}));
}

TEST_P(FixedCurrent, ClosingReleasesItWhileTheCommandIsStillQueued) {
    BlockWorker();
    Fix();
    EXPECT_FALSE(IsTreeEnabled());
    EXPECT_FALSE(online.IsEnabled(u"Cancel"));
    Close();
    EXPECT_THAT(sent, ElementsAre(Sent{40, 4}, Sent{40, 0}));
}

TEST_P(FixedCurrent, TheReleaseMakesRoomInAFullQueue) {
    FixAndCheck();
    FillQueueWithReads();
    Press(u"Cancel");
    LetWorkerGo();
    ExpectReleasedAndUnlocked();
    EXPECT_THAT(dialogs, IsEmpty());
}

TEST_P(FixedCurrent, AFailedReleaseIsToldAndRepeatedOnClosingFromAnyPage) {
    FixAndCheck();
    line.Inject(Fault::CommunicationError, HartLine::Always);
    Press(u"Cancel");
    online.Wait(3000);
    line.Repair();
    ASSERT_EQ(state.loop.FixedAt(), 4);
    EXPECT_THAT(dialogs, Contains(StartsWith("The loop current may still be fixed")));
    EXPECT_TRUE(AreButtonsEnabled());
    online.GoTo(u"General");
    Close();
    EXPECT_EQ(state.loop.FixedAt(), std::nullopt);
}

TEST_P(FixedCurrent, AReleaseWithoutAConnectionIsToldAndRepeatedOnClosing) {
    FixAndCheck();
    ASSERT_TRUE(frame.Disconnect());
    Press(u"Cancel");
    EXPECT_THAT(dialogs, Contains(StartsWith("The loop current may still be fixed")));
    EXPECT_TRUE(online.IsEnabled(u"Cancel"));
    ASSERT_TRUE(frame.Connect());
    online.Wait();
    Close();
    EXPECT_EQ(state.loop.FixedAt(), std::nullopt);
}

INSTANTIATE_TEST_SUITE_P(, FixedCurrent, ValuesIn(Pages), [](const auto& test) { return test.param.name; });

} // namespace
