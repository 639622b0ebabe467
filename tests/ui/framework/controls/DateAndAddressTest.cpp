/*
 * Drives a date picker and an IP address field with simulated clicks and keys, and compares the
 * events sent with the text shown. Each fixture creates its control as a member, and the tests
 * feed it through Update. They turn on the moment an entry counts as finished, and on what a
 * refresh, a lock or a refusal does to it before or after that. Since Sent empties the record, the
 * order of the checks is part of each test.
 */
#include "platform/text/Format.h"
#include "platform/threads/LocalTime.h"
#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/fields/FdtDatePickerControl.h"
#include "ui/framework/controls/fields/FdtIPAddressControl.h"

namespace {
class DatePicker : public ControlFixture {
protected:
    // The picker is declared further down but initialised before this body runs, so every test
    // starts from 2007-02-02.
    DatePicker() { Update(picker, u"value='2007-02-02'"); }

    /// The last section is the year, or the day, depending on the country.
    std::string StepLastSection() {
        // The change is left unfinished: no Enter, and the focus stays. As the section depends on
        // the country, callers compare with the returned text and not with a fixed date.
        SetFocus(picker.Handle());
        User::Press(VK_END);
        User::Press(VK_UP);
        return ToUtf8(picker.GetDateText());
    }

    CFdtDatePickerControl& picker = Create<CFdtDatePickerControl>();
};

TEST_F(DatePicker, SendsTheDayWhenTheCalendarCloses) {
    // This is the day the picker shows already. Picking it is sent all the same.
    User::PickDate(picker.Handle(), 2007, 2, 2);
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{"generic 12=2007-02-02"}) << "the device may hold another by now";

    AnswerEvents(picker, u"value='2007-03-15' modified='1'");
    User::PickDate(picker.Handle(), 2007, 3, 15);
    EXPECT_EQ(Sent(), Events{"generic 12=2007-03-15"});
    EXPECT_EQ(picker.GetState(), ControlState::Modified);
    // The date went out when the calendar closed, so leaving the field must not send it a second
    // time.
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
}

TEST_F(DatePicker, GoingBackToTheOldDateAfterSendingAnotherIsSentToo) {
    User::PickDate(picker.Handle(), 2007, 2, 9);
    // No refresh comes between the two picks, so 2007-02-02 is still the value last given to the
    // picker. Comparing with that value alone would swallow the second event.
    User::PickDate(picker.Handle(), 2007, 2, 2);
    EXPECT_EQ(Sent(), (Events{"generic 12=2007-02-09", "generic 12=2007-02-02"}));
}

TEST_F(DatePicker, KeepsAnUnfinishedChangeThroughARefresh) {
    const std::function<void()> waysToFinish[] = {[] { User::Press(VK_RETURN); }, [&] { ClickElsewhere(); }};
    for (const auto& finish : waysToFinish) {
        const std::string changed = StepLastSection();
        ASSERT_NE(changed, "2007-02-02");
        // The refresh brings the old value while the change is open. It must neither send anything
        // nor replace the date, which the event after finish() proves by carrying the changed one.
        Update(picker, u"value='2007-02-02'");
        EXPECT_EQ(Sent(), Events{});

        AnswerEvents(picker, u"value='2007-02-02'", u"Write protected");
        finish();
        EXPECT_EQ(Sent(), Events{"generic 12=" + changed});
        // The refusal ends the entry: the picker is back at the value of the refresh, and the
        // reason stands at the icon.
        EXPECT_EQ(picker.GetDateText(), u"2007-02-02");
        EXPECT_EQ(IconTip(picker), u"Write protected");
    }
}

TEST_F(DatePicker, DropsTheDayOfACalendarThatWasOpenWhenTheFieldWasLocked) {
    User::OpenCalendar(picker.Handle());
    // The lock arrives with a new value while the calendar is open. The keys that follow must not
    // choose a day, so 2007-02-03 stays and nothing is sent.
    Update(picker, u"value='2007-02-03' enabled='0'");
    User::Press(VK_DOWN);
    User::Press(VK_RETURN);
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(picker.GetDateText(), u"2007-02-03");
}

TEST_F(DatePicker, SendsATypedDateAndRefusesWhatIsNoneAsAWhole) {
    // February has no 30th, and 7/8/21 lacks the leading zeros and the full year. Such a text is
    // sent as it was typed, with the mark for invalid, and is not turned into some nearby date.
    for (const auto& [typed, sent] :
         {std::pair<std::u16string_view, std::string>{u"02/03/2021", "2021-02-03"},
          {u"02/30/2021", "02/30/2021 invalid"},
          {u"7/8/21", "7/8/21 invalid"}}) {
        Update(picker, u"value='2007-02-02'");
        User::Click(picker.Handle(), POINT{60, 14});
        // Refreshes before the first character, the first of them with another date, must not
        // disturb the typing that follows.
        for (const auto* const refreshed : {u"value='2006-01-01'", u"value='2007-02-02'"})
            Update(picker, refreshed);
        User::Type(typed.substr(0, 4));
        // This one falls into the middle of the entry: "02/0" is typed before it and "3/2021"
        // after it, and the event must still hold the whole.
        Update(picker, u"value='2007-02-02'");
        User::Type(typed.substr(4));
        ClickElsewhere();
        EXPECT_EQ(Sent(), Events{"generic 12=" + sent});
        EXPECT_EQ(picker.GetDateText(), sent.ends_with("invalid") ? u"2007-02-02" : u"2021-02-03");
    }
    // The last case was a refused one, so its message is still at the icon.
    EXPECT_NE(IconTip(picker), u"");
}

TEST_F(DatePicker, ADateTypedAsItIsShownIsSentWhenTheValueHasChangedMeanwhile) {
    User::Click(picker.Handle(), POINT{60, 14});
    User::Type(u"02/02/2007");
    // The typed date equals the one shown when the typing began. It counts as a change because the
    // comparison has to be with the value held now, 2008-08-08.
    Update(picker, u"value='2008-08-08'");
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{"generic 12=2007-02-02"});
}

TEST_F(DatePicker, IsEmptyForADateThatWasNeverSetAndTakesToday) {
    const SYSTEMTIME now = GetLocalTime();
    const std::string today = ToUtf8(FormatText(u"%04d-%02d-%02d", {now.wYear, now.wMonth, now.wDay}));
    // Both forms have a month and a day that no calendar knows, and both show an empty field.
    for (const auto* const unset : {u"1900-00-00", u"2155-255-255"}) {
        Update(picker, u"value='" + std::u16string(unset) + u"'");
        EXPECT_EQ(GetWindowText(picker.Handle()), u"");
        // Leaving the empty field sends nothing; the single event expected below comes from the
        // calendar, which offers today.
        ClickElsewhere();
        User::OpenCalendar(picker.Handle());
        User::Press(VK_RETURN);
        EXPECT_EQ(Sent(), Events{"generic 12=" + today});
    }
}

TEST_F(DatePicker, DoesNotSendWhatItsValidatorRefuses) {
    Update(picker, u"", u"<Validator type='numericRange'/>");
    User::PickDate(picker.Handle(), 2007, 2, 9);
    // A refused date is not sent at all, while the text control sends an invalid entry with a
    // mark.
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(picker.GetState(), ControlState::Error);
}

TEST_F(DatePicker, ReadsDatesWithDashesOnly) {
    Update(picker, u"value='2006-5-7'");
    // Single digits are accepted and shown with leading zeros.
    EXPECT_EQ(picker.GetDateText(), u"2006-05-07");
    // An unreadable date empties the field but does not end the update: enabled='0' is still
    // applied.
    Update(picker, u"value='2007/02/01' enabled='0'");
    EXPECT_EQ(picker.GetDateText(), u"");
    EXPECT_FALSE(IsWindowEnabled(picker.Handle()));
}

class Address : public ControlFixture {
protected:
    // Puts the focus outside the address before each test, so that entering it is a step of the
    // test.
    Address() { ClickElsewhere(); }

    void ClickFirstField() { User::Click(GetDlgItem(address.Handle(), 0)); }
    static void Tab(int times) {
        while (times-- > 0)
            User::Press(VK_TAB);
    }

    CFdtIPAddressControl& address = Create<CFdtIPAddressControl>();
};

TEST_F(Address, IsSentOnlyWhenTheUserLeavesAllFourFields) {
    Update(address, u"value='10.0.0.1'");
    // The dot moves on to the second field: 192 replaces 10 and 168 replaces the first 0. With the
    // untouched 0 and 1 this makes 192.168.0.1.
    User::Replace(GetDlgItem(address.Handle(), 0), u"192.168");
    Update(address, u"value='10.0.0.1'");
    // From the second field two tabs reach the fourth, still inside the control. The third tab
    // leaves it, and only then is the address sent.
    Tab(2);
    EXPECT_EQ(Sent(), Events{});
    Tab(1);
    EXPECT_EQ(Sent(), Events{"text 12=192.168.0.1"});

    // The entry is over: new data show, also under the focus, and are not sent back.
    ClickFirstField();
    Update(address, u"value='10.0.0.2'");
    EXPECT_EQ(address.GetAddressText(), u"10.0.0.2");
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
}

TEST_F(Address, TabbingThroughAnUnreadableOneSendsNothing) {
    for (const std::u16string value : {u"10.0.0", u"10.0.0.1.2", u"10.0.0.256", u"10..0.1", u"10.-1.0.1"}) {
        Update(address, u"value='10.0.0.1'");
        Update(address, u"value='" + value + u"'");
        EXPECT_EQ(address.GetAddressText(), u"0.0.0.0");
        ClickFirstField();
        // Four tabs from the first field lead out of the control, which the focus check confirms.
        Tab(4);
        EXPECT_FALSE(IsChild(address.Handle(), GetFocus()));
        EXPECT_EQ(Sent(), Events{});
    }
}
} // namespace
