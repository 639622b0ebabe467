#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/fields/FdtDatePickerControl.h"
#include "ui/framework/controls/fields/FdtIPAddressControl.h"

namespace {
class DatePicker : public ControlFixture {
protected:
    DatePicker() { Update(picker, u"value='2007-02-02'"); }

    /// The last section is the year, or the day, depending on the country.
    std::string StepLastSection() {
        SetFocus(picker.Handle());
        User::Press(VK_END);
        User::Press(VK_UP);
        return ToUtf8(picker.GetDateText());
    }

    CFdtDatePickerControl& picker = Create<CFdtDatePickerControl>();
};

TEST_F(DatePicker, SendsAnotherDayWhenTheCalendarCloses) {
    User::PickDate(picker.Handle(), 2007, 2, 2);
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});

    AnswerEvents(picker, u"value='2007-03-15' modified='1'");
    User::PickDate(picker.Handle(), 2007, 3, 15);
    EXPECT_EQ(Sent(), Events{"generic 12=2007-03-15"});
    EXPECT_EQ(picker.GetState(), ControlState::Modified);
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
}

TEST_F(DatePicker, GoingBackToTheOldDateAfterSendingAnotherIsSentToo) {
    User::PickDate(picker.Handle(), 2007, 2, 9);
    User::PickDate(picker.Handle(), 2007, 2, 2);
    EXPECT_EQ(Sent(), (Events{"generic 12=2007-02-09", "generic 12=2007-02-02"}));
}

TEST_F(DatePicker, KeepsAnUnfinishedChangeThroughARefresh) {
    const std::function<void()> waysToFinish[] = {[] { User::Press(VK_RETURN); }, [&] { ClickElsewhere(); }};
    for (const auto& finish : waysToFinish) {
        const std::string changed = StepLastSection();
        ASSERT_NE(changed, "2007-02-02");
        Update(picker, u"value='2007-02-02'");
        EXPECT_EQ(Sent(), Events{});

        AnswerEvents(picker, u"value='2007-02-02'", u"Write protected");
        finish();
        EXPECT_EQ(Sent(), Events{"generic 12=" + changed});
        EXPECT_EQ(picker.GetDateText(), u"2007-02-02");
        EXPECT_EQ(IconTip(picker), u"Write protected");
    }
}

TEST_F(DatePicker, DropsTheDayOfACalendarThatWasOpenWhenTheFieldWasLocked) {
    User::Click(picker.Handle(), POINT{GetClientRect(picker.Handle()).right - 8, 12});
    User::Press(VK_DOWN);
    ASSERT_EQ(picker.GetDateText(), u"2007-02-09");
    Update(picker, u"value='2007-02-03' enabled='0'");
    ClickElsewhere();
    ClickElsewhere();
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(picker.GetDateText(), u"2007-02-03");
}

TEST_F(DatePicker, SendsWhatWasTypedButNoHalfTypedYear) {
    const auto typeYear = [&](std::u16string_view year) {
        User::Click(picker.Handle(), POINT{5, 14});
        User::Press(VK_HOME);
        const size_t start = GetWindowText(picker.Handle()).find(u"2007");
        for (size_t position = 0; position < start + 4; ++position)
            User::Press(VK_RIGHT, position < start ? User::Modifier::None : User::Modifier::Shift);
        User::Type(year.substr(0, 2));
        Update(picker, u"value='2007-02-02'");
        User::Type(year.substr(2));
        ClickElsewhere();
    };
    typeYear(u"19");
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(picker.GetDateText(), u"2007-02-02");
    typeYear(u"1999");
    EXPECT_EQ(Sent(), Events{"generic 12=1999-02-02"});
}

TEST_F(DatePicker, DoesNotSendWhatItsValidatorRefuses) {
    Update(picker, u"", u"<Validator type='numericRange'/>");
    User::PickDate(picker.Handle(), 2007, 2, 9);
    EXPECT_EQ(Sent(), Events{});
    EXPECT_EQ(picker.GetState(), ControlState::Error);
}

TEST_F(DatePicker, ReadsDatesWithDashesOnly) {
    Update(picker, u"value='2006-5-7'");
    EXPECT_EQ(picker.GetDateText(), u"2006-05-07");
    Update(picker, u"value='1900-00-00'");
    EXPECT_EQ(picker.GetDateText(), u"2006-05-07");
    Update(picker, u"value='2007/02/01' enabled='0'");
    EXPECT_GT(picker.GetDateText(), u"2020");
    EXPECT_FALSE(IsWindowEnabled(picker.Handle()));
}

class Address : public ControlFixture {
protected:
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
    User::Replace(GetDlgItem(address.Handle(), 0), u"192.168");
    Update(address, u"value='10.0.0.1'");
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
        Tab(4);
        EXPECT_FALSE(IsChild(address.Handle(), GetFocus()));
        EXPECT_EQ(Sent(), Events{});
    }
}
} // namespace
