#include "tests/ui/online/pages/loop/LoopCurrentFixture.h"
#include "ui/online/pages/loop/LTAnalogoutputPageDialog.h"

using namespace testing;
using namespace LoopTestDialog;

namespace {

class LoopTest : public LoopCurrentFixture {
protected:
    void OpenPage() const {
        online.GoTo(u"Loop Test");
        online.Click(OverrideBox);
    }
    void Override(std::u16string_view entry) const {
        online.Enter(Entry, entry);
        Press(u"Apply");
    }
};

TEST_F(LoopTest, TheCurrentFollowsTheEntriesUntilTheBoxIsCleared) {
    OpenPage();
    online.Choose(Entry, u"20");
    Press(u"Apply");
    EXPECT_EQ(state.loop.FixedAt(), 20);
    Override(u"12.5");
    EXPECT_THAT(ToUtf8(online.Text(LoopCurrent.value)), StartsWith("12.5"));
    online.SavePicture("LoopTest-fixed");

    Override(u"30");
    EXPECT_EQ(state.loop.FixedAt(), 12.5);
    EXPECT_FALSE(CanNavigate());
    EXPECT_THAT(dialogs, ElementsAre(HasSubstr("too large")));

    online.Click(OverrideBox);
    Press(u"Apply");
    EXPECT_EQ(state.loop.FixedAt(), std::nullopt);
    EXPECT_TRUE(CanNavigate());
    EXPECT_THAT(LogEntries(),
                ElementsAre("Analog Override succeed.", "Analog Override succeed.",
                            StartsWith("Analog Override"), StartsWith("Analog Override cancelled.")));
}

TEST_F(LoopTest, AnEntryMustBeANumberAsAWholeAndNotZero) {
    OpenPage();
    for (const auto entry : {u"12,5", u"20x", u" ", u"nan", u"0.04", u"-0"}) {
        Override(entry);
        EXPECT_THAT(std::exchange(dialogs, {}), ElementsAre(StartsWith("Enter the loop"))) << ToUtf8(entry);
    }
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_TRUE(CanNavigate());
}

TEST_F(LoopTest, MultidropIsRefusedAndItsFixedCurrentDoesNotKeepTheControlOpen) {
    Edit(OnlineView, Transmitter::polling_address, u"3");
    ASSERT_TRUE(Manage(OnlineView, Action::ApplyEdits));
    online.Wait(1000);
    ASSERT_TRUE(state.IsMultidrop());
    OpenPage();
    dialogs.clear();
    Press(u"Apply");
    EXPECT_THAT(dialogs, ElementsAre(HasSubstr("multidrop")));
    Press(u"Cancel");
    EXPECT_FALSE(online.IsOpen());
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(LoopTest, EditsOfOtherPagesAreAppliedBeforeTheCurrentIsFixed) {
    Edit(OnlineView, Transmitter::primary_damping_value, u"4");
    OpenPage();
    Press(u"Apply");
    EXPECT_EQ(state.damping, 4);
    EXPECT_THAT(sent, IsEmpty());
    Press(u"Apply");
    EXPECT_EQ(state.loop.FixedAt(), 4);
    EXPECT_THAT(dialogs, SizeIs(1));
}

TEST_F(LoopTest, ApplyReleasesACurrentThatWasFoundFixed) {
    state.loop.Fix(8);
    online.GoTo(u"Loop Test");
    Press(u"Apply");
    EXPECT_THAT(sent, ElementsAre(Sent{40, 0}));
}

TEST_F(LoopTest, OnlyWhoMayEditReleasesACurrentThatSomebodyElseHasFixed) {
    state.loop.Fix(8);
    const std::function<void()> losses[] = {
        [this] { online.Notify(DTMInfoChanged, u"<DTMInfo userLevel='observer'/>"); },
        [this] {
            frame.GetContainer().SetLockedByOther(true);
            online.Open();
            online.Wait();
        },
    };
    for (const auto& loseTheRight : losses) {
        loseTheRight();
        online.GoTo(u"Loop Test");
        Press(u"Apply");
        EXPECT_TRUE(CanNavigate());
        Press(u"Cancel");
        EXPECT_FALSE(online.IsOpen());
        LetWorkerGo();
    }
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_THAT(dialogs, IsEmpty());
}

TEST_F(LoopTest, AnOwedReleaseIsSentThoughTheRightToEditIsLost) {
    OpenPage();
    Press(u"Apply");
    ASSERT_EQ(state.loop.FixedAt(), 4);
    online.Notify(DTMInfoChanged, u"<DTMInfo userLevel='observer'/>");
    Press(u"Apply");
    EXPECT_THAT(sent, ElementsAre(Sent{40, 4}, Sent{40, 0}));
}

TEST_F(LoopTest, CancelLiftsTheLockOfARefusedOverrideAlsoWithTheBoxCleared) {
    state.loop.Fix(8);
    OpenPage();
    Override(u"30");
    ASSERT_FALSE(CanNavigate());
    online.Click(OverrideBox);
    Press(u"Cancel");
    EXPECT_EQ(state.loop.FixedAt(), std::nullopt);
    EXPECT_TRUE(CanNavigate());
}

} // namespace
