/*
 * Follows an entry in the text, numeric, packed ASCII and scratch pad fields from the first key to
 * the controller's answer. The tests type and finish through simulated input, put refreshes, locks
 * and refusals in between, and then check both what was sent and what is shown. An unfinished
 * entry has to survive a refresh, but not a lock. Several tests depend on the focus, so
 * ClickElsewhere often serves to bring a field to rest before the next step.
 */
#include "platform/threads/Clock.h"
#include "platform/windows/controls/Edit.h"
#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/fields/EditField.h"
#include "ui/framework/controls/fields/FdtNumericControl.h"
#include "ui/framework/controls/fields/FdtPackedAsciiControl.h"
#include "ui/framework/controls/fields/FdtScratchPadControl.h"

namespace {
const std::u16string ZERO_TO_HUNDRED = u"<Validator type='numericRange' min='0' max='100'/>";

class TextControl : public ControlFixture {
protected:
    // The field is initialised before this body runs, so every test starts with 100 shown.
    TextControl() { Update(field, u"value='100'"); }

    std::u16string Shown() const { return GetWindowText(field.Handle()); }

    CFdtTextControl& field = Create<CFdtTextControl>(IconTooltip::Enabled);
};

TEST_F(TextControl, SendsAnEntryOnceWhenTheUserHasFinished) {
    field.SetViewId(3);
    ClickElsewhere();
    // Holding Enter repeats the key, and the repeats must not send the entry again.
    const std::function<void()> waysToFinish[] = {
        [] { User::Hold(VK_RETURN, 3); },
        [] { User::Press(VK_TAB); },
        [&] { ClickElsewhere(); },
    };
    for (const auto& finish : waysToFinish) {
        // Back to 100, so that 12.5 is a change in every round.
        Update(field, u"value='100'");
        User::Replace(field.Handle(), u"12.5");
        EXPECT_EQ(Sent(), Events{});
        finish();
        EXPECT_EQ(Sent(), Events{"text 12=12.5"});

        // Entering the field, pressing Enter and leaving it without typing is no entry, so nothing
        // is sent.
        User::Click(field.Handle());
        User::Press(VK_RETURN);
        ClickElsewhere();
        EXPECT_EQ(Sent(), Events{});
    }
    // The 3 was set above by SetViewId, and the 7 is the id that Construct gives to each control.
    EXPECT_EQ(controller.lastSource.viewId, 3);
    EXPECT_EQ(controller.lastSource.controlId, 7);
}

TEST_F(TextControl, WhatIsTypedAfterEnterReplacesANumberButCorrectsAText) {
    User::Replace(field.Handle(), u"5\n");
    // The device's form of the number arrives while the focus is still in the field. The 6 typed
    // next replaces all of it; if it were added, the event would hold more than a 6.
    Update(field, u"value='5.0000'");
    User::Type(u"6\n");
    EXPECT_EQ(Sent(), (Events{"text 12=5", "text 12=6"}));

    Update(field, u"value='PT-1001'");
    User::Replace(field.Handle(), u"PT-1002\n");
    // After Enter the caret of a text stands at its end: Backspace removes the 2 of PT-1002, and
    // the 3 makes it PT-1003.
    User::Press(VK_BACK);
    User::Type(u"3\n");
    EXPECT_EQ(Sent(), (Events{"text 12=PT-1002", "text 12=PT-1003"}));
}

TEST_F(TextControl, KeepsWhatTheUserIsTypingThroughRefreshesAndPageRules) {
    User::Replace(field.Handle(), u"25");
    // Only the value is held back during typing. Unit, label and state of the same update are
    // applied at once.
    Update(field, u"value='100.0' unit='kPa' label='URV' modified='1' stringLength='8'");
    // Page rules write through this function. It returns false and leaves the field alone while an
    // entry is open.
    EXPECT_FALSE(SetTextUnlessEdited(field.Handle(), u"100"));
    EXPECT_EQ(GetWindowText(field.GetUnitWindow()), u"kPa");
    EXPECT_EQ(GetWindowText(field.GetLabelWindow()), u"URV");
    EXPECT_EQ(field.GetState(), ControlState::Modified);

    // Hiding the view and deactivating the desktop interrupt the user without finishing the entry.
    // The refreshes during both must not replace it either.
    ShowWindow(view.Handle(), SW_HIDE);
    Update(field, u"value='100.0'");
    ShowWindow(view.Handle(), SW_SHOW);
    desktop.Deactivate();
    Update(field, u"value='100.0'");
    desktop.Activate();
    // Goes behind the 25 typed before the interruptions and makes 250, which shows that text and
    // caret have survived.
    User::Type(u"0");
    EXPECT_EQ(Sent(), Events{});

    AnswerEvents(field, u"value='250.000'");
    User::Press(VK_RETURN);
    EXPECT_EQ(Sent(), Events{"text 12=250"});
    // The entry is over before the controller is called, so the refresh inside the event may show
    // its own form of the number.
    EXPECT_EQ(Shown(), u"250.000");
}

TEST_F(TextControl, ARefreshKeepsTheCaretAndTheSelectionOfAFieldWithTheFocus) {
    User::Click(field.Handle());
    User::Press('A', User::Modifier::Control);
    // The text changes under a full selection, which has to cover the new text too. The 5 then
    // replaces 100.25 as a whole.
    Update(field, u"value='100.25'");
    User::Type(u"5");
    User::Press(VK_RETURN);
    EXPECT_EQ(Sent(), Events{"text 12=5"});

    // The data pad the text to eight characters, and the page rule cuts it to four again. Through
    // this change of length the caret must stay behind PT-1, so that the 7 makes PT-17.
    Update(field, u"value='PT-1    '");
    SetTextUnlessEdited(field.Handle(), u"PT-1");
    User::Press(VK_END);
    Update(field, u"value='PT-1    '");
    SetTextUnlessEdited(field.Handle(), u"PT-1");
    User::Type(u"7");
    EXPECT_EQ(Shown(), u"PT-17");
}

TEST_F(TextControl, AnEntryIsDroppedWhenTheFieldIsLockedBeforeItIsFinished) {
    User::Replace(field.Handle(), u"2");
    // The lock ends the entry: the 2 gives way to 101, and the keys that follow have no effect.
    Update(field, u"value='101' enabled='0'");
    User::Type(u"50");
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(Shown(), u"101");
}

TEST_F(TextControl, ShowsARefusalThatComesAfterTheRefreshInsideItsEvent) {
    // The handler first refreshes the field with 100 and then sets the error. Taking the result of
    // the event before the refresh, or letting the refresh clear it, would lose the refusal.
    AnswerEvents(field, u"value='100'", u"Above the sensor limit");
    User::Replace(field.Handle(), u"9999");
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{"text 12=9999"});
    EXPECT_EQ(field.GetState(), ControlState::Error);
    EXPECT_EQ(IconTip(field), u"Above the sensor limit");

    // A refusal lasts until the next refresh that brings no error.
    Update(field, u"value='100'");
    EXPECT_EQ(field.GetState(), ControlState::Normal);
}

TEST_F(TextControl, ValidatesWhileTheUserTypesAndMarksAnInvalidEntry) {
    Update(field, u"value='10' semanticError='Old news'", ZERO_TO_HUNDRED);
    User::Replace(field.Handle(), u"101");
    // While the typed text is out of range, the validator's message covers the error from the
    // data.
    EXPECT_EQ(IconTip(field), u"Numeric value must be within 0 and 100");
    User::Press(VK_RETURN);
    // An invalid entry is not held back but sent with a mark, so that the controller can decide.
    EXPECT_EQ(Sent(), Events{"text 12=101 invalid"});
    User::Replace(field.Handle(), u"99");
    // With 99 the validator is content, and the error that came with the data shows again.
    EXPECT_EQ(IconTip(field), u"Old news");
}

TEST_F(TextControl, MayBeDeletedInsideItsOwnEvent) {
    controller.onEvent = [&](CUIEventBase& event) {
        // The field is gone when the handler returns, and the event carries an error on top. The
        // sender must be able to finish without touching the field.
        controls.clear();
        event.SetError(u"Too late");
        return true;
    };
    User::Replace(field.Handle(), u"5");
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{"text 12=5"});
    // The one window left is the field that ClickElsewhere has made.
    EXPECT_EQ(User::Children(view.Handle()).size(), 1U);
}

TEST_F(TextControl, ShowsTheFirstStateThatHoldsAndReportsOnlyChanges) {
    // From top to bottom the states give way to each other: not available, refreshing, error,
    // modified, normal. The second row also shows that available='false' does not count as
    // unavailable, and the third that an empty semanticError is still an error, only without a
    // tip.
    const struct {
        std::u16string attributes;
        ControlState state;
        int icon;
        std::u16string tip;
    } cases[] = {
        {u"available='0' refreshing='1'", ControlState::NotAvailable, 29, u"Value is not available!"},
        {u"available='false' refreshing='1' semanticError='x'", ControlState::Refreshing, 16,
         u"This value is read from device periodically!"},
        {u"semanticError='' modified='1'", ControlState::Error, 30, u""},
        {u"modified='1'", ControlState::Modified, 31, u"This value is modified!"},
        {u"", ControlState::Normal, 34, u""},
    };
    auto& quiet = Create<CFdtTextControl>(IconTooltip::Disabled);
    for (const auto& [attributes, state, icon, tip] : cases) {
        SCOPED_TRACE(ToUtf8(attributes));
        view.stateUpdates = 0;
        Update(field, attributes);
        // The same data a second time change nothing, so the view is told once and not twice.
        Update(field, attributes);
        EXPECT_EQ(field.GetState(), state);
        EXPECT_EQ(IconOf(field.GetIconWindow()), icon);
        EXPECT_EQ(IconTip(field), tip);
        EXPECT_EQ(view.stateUpdates, 1);
        // Comes after the count has been checked, because this control reports to the same view.
        Update(quiet, attributes);
        EXPECT_EQ(IconTip(quiet), u"");
    }
}

TEST_F(TextControl, FollowsLengthVisibilityAndTooltipOfItsControlData) {
    // The length limits both ways into the field: the data are cut to ABCDE, and typing stops at
    // 12345.
    Update(field, u"value='ABCDEFG' stringLength='5' tooltip='Help'");
    EXPECT_EQ(Shown(), u"ABCDE");
    EXPECT_EQ(view.tips[field.GetLabelWindow()], u"Help");
    User::Replace(field.Handle(), u"1234567");
    EXPECT_EQ(Shown(), u"12345");
    // Finishes the entry; while it was open, the values of the updates below would be held back.
    ClickElsewhere();

    Update(field, u"visible='0' tooltip=''");
    // An empty tooltip attribute removes the tip instead of storing an empty one.
    EXPECT_FALSE(view.tips.contains(field.GetLabelWindow()));
    for (HWND window : {field.GetLabelWindow(), field.GetIconWindow(), field.Handle(), field.GetUnitWindow()})
        EXPECT_FALSE(IsWindowVisible(window));

    // A broken attribute ends the update there, and the control works on.
    Update(field, u"value='7' modified='1' visible='perhaps'");
    EXPECT_EQ(Shown(), u"7");
    // Normal in spite of modified='1': the update had ended at the broken attribute before the
    // state was set.
    EXPECT_EQ(field.GetState(), ControlState::Normal);
    // The field is still hidden from the update before, since the broken attribute did not bring
    // it back.
    field.SetVisible(true);
    // Drops the event of the 12345 entered above.
    Sent();
    User::Replace(field.Handle(), u"8");
    User::Press(VK_RETURN);
    EXPECT_EQ(Sent(), Events{"text 12=8"});
}

TEST_F(TextControl, TakesNoPartOfAnEntryThatMeetsALock) {
    TestClock clock;
    User::Click(field.Handle());
    // The lock falls once before the first character and once behind a 3 that is already in the
    // field.
    for (const std::u16string_view before : {u"", u"3"}) {
        User::Press('A', User::Modifier::Control);
        User::Type(before);
        controller.editable = false;
        field.RefreshEnabled();
        User::Type(u"3");
        controller.editable = true;
        field.RefreshEnabled();
        // The user meant 350, but the lock has taken the 3. Accepting the rest after the unlocking
        // would send 50, so these keys are dropped as well and 100 stays.
        User::Type(u"50\n");
        EXPECT_EQ(Shown(), u"100");
        // Lets time pass on the test clock, after which typing counts as a new entry. The 350
        // below is then taken in full.
        clock.Turn(1000);
    }
    EXPECT_EQ(Sent(), Events());
    User::Press('A', User::Modifier::Control);
    User::Type(u"350\n");
    EXPECT_EQ(Sent(), Events{"text 12=350"});
}

TEST_F(TextControl, IsEditableOnlyWhenTemplateDataAndControllerAllAllowIt) {
    controller.editable = false;
    field.RefreshEnabled();
    EXPECT_TRUE(CEdit(field.Handle()).IsReadOnly());
    controller.editable = true;
    field.RefreshEnabled();
    EXPECT_FALSE(CEdit(field.Handle()).IsReadOnly());

    // The style makes the field read-only from the start, and enabled='1' in the data must not
    // lift that.
    HWND edit = DialogItem(WindowClass::Edit, ES_READONLY);
    auto& attached = Construct<CFdtTextControl>();
    attached.AttachToDialogItems(nullptr, nullptr, edit);
    Update(attached, u"value='5' enabled='1'");
    User::Replace(edit, u"6");
    ClickElsewhere();
    EXPECT_EQ(GetWindowText(edit), u"5");
    EXPECT_EQ(Sent(), Events{});

    attached.DestroyControl();
    // The window belongs to the dialog and not to the control, so it outlives both DestroyControl
    // and the control itself. This also deletes the fixture's own field.
    controls.clear();
    EXPECT_TRUE(IsWindow(edit));
}

TEST_F(TextControl, SeveralMayShareAnIconStaticAsTheirValueItem) {
    HWND carrier = DialogItem(WindowClass::Static, SS_ICON);
    for (int count = 0; count < 3; ++count) {
        auto& control = Construct<CFdtTextControl>();
        control.AttachToDialogItems(nullptr, nullptr, carrier);
        Update(control, u"value='6' stringLength='4' refreshing='1'");
        EXPECT_EQ(control.GetState(), ControlState::Refreshing);
    }
    // The static shows an icon, so none of the controls may write its value there.
    EXPECT_EQ(GetWindowText(carrier), u"");
    // The window disappears while three controls are still attached to it. The update that follows
    // must get by without it.
    DestroyWindow(carrier);
    Update(*controls.back(), u"value='7'");
}

TEST_F(TextControl, TakesEditCommands) {
    const auto command = [&](EditCommand id) { SendMessage(field.Handle(), WM_COMMAND, id, 0); };
    User::Click(field.Handle());
    // Cutting takes the 100 out of the field, and pasting it twice gives 100100.
    for (const EditCommand id : {ID_EDIT_SELECT_ALL, ID_EDIT_CUT, ID_EDIT_PASTE, ID_EDIT_PASTE})
        command(id);
    EXPECT_EQ(Shown(), u"100100");
    command(ID_EDIT_CLEAR_ALL);
    User::Press(VK_RETURN);
    // An emptied field is an entry too and is sent as an empty value.
    EXPECT_EQ(Sent(), Events{"text 12="});
}

using FilteredText = ControlFixture;

TEST_F(FilteredText, PackedAsciiTakesItsOwnCharactersAsCapitals) {
    auto& field = Create<CFdtPackedAsciiControl>();
    // The backtick, the brace and the umlaut are dropped, the rest turns into capitals: "PT-1_ X".
    // Backspace removes the X, and the pasted b passes the same filter and becomes B.
    User::Replace(field.Handle(), u"pt-1`{ä_ x");
    User::Press(VK_BACK);
    User::Paste(u"b");
    User::Press(VK_RETURN);
    EXPECT_EQ(Sent(), Events{"text 12=PT-1_ B"});
}

TEST_F(FilteredText, ANumericFieldTakesWhatCanBecomeANumberOfItsType) {
    // Each character is judged by the text it would lead to. "-129" stops at -12 for EInt8. From
    // ".1,2.3.4x" the leading point, the comma, the second point and the x fall out, which leaves
    // 12.34. 4E38 is beyond a float, so its 8 is refused. The format limits digits too: %3.2f
    // allows three before the point and two after it, and %4d four without the sign.
    const struct {
        std::u16string type, format, typed, shown;
    } cases[] = {
        {u"EUInt64", u"", u"12", u""},
        {u"EInt8", u"", u"-128", u"-128"},
        {u"EInt8", u"", u"-129", u"-12"},
        {u"EInt8", u"", u"128", u"12"},
        {u"EUInt8", u"", u"256", u"256"},
        {u"EUInt8", u"", u"-2.e 57", u"25"},
        {u"EUInt8", u"", u"0001", u"000"},
        {u"EFloat", u"", u"-1.5e-3e", u"-1.5e-3"},
        {u"EFloat", u"", u".1,2.3.4x", u"12.34"},
        {u"EFloat", u"", u"4E38", u"4E3"},
        {u"EDouble", u"%3.2f", u"1234.567", u"123.56"},
        {u"EDouble", u"%.1f", u"1234.56", u"1234.5"},
        {u"EDouble", u"%2.f", u"123", u"123"},
        {u"EInt32", u"%4d", u"-12345", u"-1234"},
    };
    for (const auto& [type, format, typed, shown] : cases) {
        // Construct leaves out the row that Create would take for each case; the fourteenth would
        // lie at 10 + 13 * 80 = 1050.
        auto& field = Construct<CFdtNumericControl>();
        field.CreateControl();
        field.SetEditFormat(format);
        Update(field, u"valueType='" + type + u"'");
        User::Replace(field.Handle(), typed);
        EXPECT_EQ(ToUtf8(GetWindowText(field.Handle())), ToUtf8(shown)) << ToUtf8(type + u' ' + typed);
        controls.clear();
    }
}

TEST_F(FilteredText, ANumericFieldJudgesACharacterWhereItLands) {
    auto& field = Create<CFdtNumericControl>();
    Update(field, u"valueType='EInt8' value='  120 '");
    User::Click(field.Handle());
    User::Press(VK_HOME);
    // The blanks around 120 are gone, and the caret stands before it. The 1 would make 1120 and is
    // refused; the minus makes -120, which an EInt8 can hold.
    User::Type(u"1-");
    // Selects the 2 of -120. The 3 would make -130 and is refused with the selection kept, then
    // the 0 replaces the 2 and gives -100.
    CEdit(field.Handle()).SetSel({2, 3});
    User::Type(u"30");
    User::Press(VK_RETURN);
    EXPECT_EQ(Sent(), Events{"text 12=-100"});
}

using ScratchPad = ControlFixture;

TEST_F(ScratchPad, IsModifiedWhileItsTextDiffersFromTheOneGiven) {
    HWND icon = DialogItem(WindowClass::Static, SS_ICON);
    HWND edit = DialogItem(WindowClass::Edit, ES_MULTILINE);
    auto& pad = Construct<CFdtScratchPadControl>();
    pad.AttachToDialogItems(icon, edit);
    // Typed before the pad was given a text, so there is nothing to differ from: no state is
    // reported, and SetText replaces it.
    User::Replace(edit, u"early");
    ClickElsewhere();
    pad.SetText(u"one\ntwo");
    EXPECT_EQ(view.stateUpdates, 0);

    User::Click(edit);
    User::Type(u"x");
    EXPECT_EQ(IconOf(icon), SharedIcon::Modified);
    // The state follows the comparison with the given text and not the fact of typing, so undoing
    // the change by hand leads back to Normal.
    User::Press(VK_BACK);
    EXPECT_EQ(pad.GetState(), ControlState::Normal);

    User::Replace(edit, u"three");
    // The old text once more must not overwrite the user's. Only when the given text equals what
    // was typed does the pad return to Normal.
    pad.SetText(u"one\ntwo");
    EXPECT_EQ(GetWindowText(edit), u"three");
    EXPECT_EQ(pad.GetState(), ControlState::Modified);
    pad.SetText(u"three");
    EXPECT_EQ(IconOf(icon), SharedIcon::Normal);
    EXPECT_EQ(Sent(), Events{});
}
} // namespace
