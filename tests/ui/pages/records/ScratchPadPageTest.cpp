/*
 * Drives the scratch pad page with simulated typing and notifications, to fix when a note is kept,
 * stored or replaced by the DTM's text. The tests share what SinglePage sets up: the page, the
 * DTM's items and the controller.
 */
#include "ui/pages/records/ScratchPadPage.h"

#include "tests/ui/pages/SinglePage.h"

namespace {

struct ScratchPadPage : SinglePage<CScratchPadPage> {
    HWND Note() const { return DlgItem(294); }
};

TEST_F(ScratchPadPage, ATypedNoteSurvivesAnApplyElsewhereAndIsStoredWithItsLineBreaks) {
    Show();
    User::Replace(Note(), u"Seal changed");
    User::Press(VK_RETURN);
    User::Type(u"Check zero");
    // Takes the focus off the note, so the typed text has to survive both this and the
    // notification that follows.
    SetFocus(desktop.Window());
    page->OnNotify(PageNotification::SettingsWritten, {});
    EXPECT_EQ(page->GetViewState(), ViewState::Modified);
    SavePicture("scratch-pad");

    page->StoreNote();
    EXPECT_EQ(Item(u"ScratchPad"), "Seal changed\r\nCheck zero");
    EXPECT_EQ(page->GetViewState(), ViewState::Normal);
}

TEST_F(ScratchPadPage, AnUntouchedNoteFollowsTheDtmAndNeverOverwritesIt) {
    SetItem(u"ScratchPad", u"one\ntwo");
    Show();
    SetItem(u"ScratchPad", u"newer");
    // Nothing was typed, so this must not write. Otherwise "newer" would be lost and the last
    // check would fail.
    page->StoreNote();
    // A refresh keeps the text on show; SettingsWritten makes an untouched page take over the
    // DTM's.
    page->OnNotify(PageNotification::Refresh, {});
    EXPECT_EQ(page->GetScratchPadText(), u"one\r\ntwo");
    page->OnNotify(PageNotification::SettingsWritten, {});
    EXPECT_EQ(page->GetScratchPadText(), u"newer");
}

TEST_F(ScratchPadPage, IsDisabledWhileTheControlIsNotEditable) {
    controller.editable = false;
    Show();
    EXPECT_FALSE(IsWindowEnabled(Note()));
    controller.editable = true;
    page->OnNotify(PageNotification::Refresh, {});
    EXPECT_TRUE(IsWindowEnabled(Note()));
}

} // namespace
