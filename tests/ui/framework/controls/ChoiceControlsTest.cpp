/*
 * Works the choice controls as a user would and compares what they send with what they show. Data
 * reach a control through Update, and clicks or choices leave it as events, which Sent returns as
 * text with the control's tag 12 in front. Showing new data must not send anything, and an answer
 * to an event can set the control back. Controls are either created with their own windows or
 * attached to existing dialog items, whose disabled state then outlasts the data.
 */
#include "platform/windows/controls/Button.h"
#include "platform/windows/controls/ComboBox.h"
#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/choices/FdtBitEnumControl.h"
#include "ui/framework/controls/choices/FdtBitEnumeratedControl.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/framework/controls/choices/FdtOptionControl.h"
#include "ui/framework/events/BitEnumGetEvent.h"

namespace {
// The tags differ from the positions, so a test can tell whether a control selects by tag: 'bar'
// has tag 7 but stands at index 1.
const std::u16string UNITS =
    u"<ChoiceCollection><Choice caption='psi' tag='6'/><Choice caption='bar' tag='7'/>"
    u"<Choice caption='kPa' tag='12'/></ChoiceCollection>";

/// "x" for each checked button and "-" for the others; in brackets when it is disabled.
std::string Checks(const CButtonColumnControl& control) {
    std::string checks;
    for (size_t index = 0; index < control.GetButtonCount(); ++index) {
        HWND button = control.GetButtonWindow(index);
        const std::string check = CButton(button).GetCheck() ? "x" : "-";
        checks += IsWindowEnabled(button) ? check : '(' + check + ')';
    }
    return checks;
}

using ComboBox = ControlFixture;

TEST_F(ComboBox, SendsTheUsersChoiceAndNeverItsData) {
    auto& box = Create<CFdtComboBoxControl>();
    Update(box, u"value='7'", UNITS);
    EXPECT_EQ(GetWindowText(box.Handle()), u"bar");
    EXPECT_EQ(Sent(), Events{});
    User::Choose(box.Handle(), 1); // only the DTM knows whether that changes anything
    EXPECT_EQ(Sent(), Events{"combo 12=7 at 1"});

    AnswerEvents(box, u"value='7'", u"Not for this sensor");
    // The second round makes the same choice again: after a refusal the box has returned to bar
    // and must still send the next attempt.
    for (int attempt = 0; attempt < 2; ++attempt) {
        User::Choose(box.Handle(), 2);
        EXPECT_EQ(Sent(), Events{"combo 12=12 at 2"});
        EXPECT_EQ(GetWindowText(box.Handle()), u"bar");
        EXPECT_EQ(IconTip(box), u"Not for this sensor");
    }
}

TEST_F(ComboBox, SelectsByTagAndKeepsItsChoicesUntilOthersCome) {
    auto& box = Create<CFdtComboBoxControl>();
    const CComboBox list(box.Handle());
    Update(box, u"value='12' available='0'", UNITS);
    EXPECT_EQ(list.GetCurSel(), 2);
    EXPECT_EQ(box.GetState(), ControlState::NotAvailable);
    Update(box, u"value='99'");
    EXPECT_EQ(list.GetCurSel(), CB_ERR);
    // Finding tag 6 at index 0 proves that the choices outlasted two updates that brought none,
    // one of them with an unknown tag.
    Update(box, u"value='6'");
    EXPECT_EQ(list.GetCurSel(), 0);
    Update(box, u"");
    EXPECT_EQ(list.GetCurSel(), CB_ERR);
    Update(box, u"value='6'", u"<ChoiceCollection><Choice caption='lbf/in2' tag='6'/></ChoiceCollection>");
    EXPECT_EQ(list.GetCount(), 1);
    EXPECT_EQ(GetWindowText(box.Handle()), u"lbf/in2");
}

TEST_F(ComboBox, ADisabledTemplateItemStaysSoAndBrokenDataDoNotBlockEvents) {
    auto& locked = Construct<CFdtComboBoxControl>();
    locked.AttachToDialogItems(nullptr, nullptr,
                               DialogItem(WindowClass::ComboBox, CBS_DROPDOWNLIST | WS_DISABLED));
    Update(locked, u"enabled='1'");
    EXPECT_FALSE(IsWindowEnabled(locked.Handle()));

    auto& box = Create<CFdtComboBoxControl>();
    // The update fails on the attribute after the choices were taken over. If it left events
    // blocked on its way out, the choice below would send nothing.
    EXPECT_THROW(Update(box, u"enabled='perhaps'", UNITS), std::runtime_error);
    User::Choose(box.Handle(), 0);
    EXPECT_EQ(Sent(), Events{"combo 12=6 at 0"});
}

using Option = ControlFixture;

TEST_F(Option, SendsAnotherChoiceAndLeavesTheNextControlAlone) {
    CChoiceCollection choices;
    choices.Add({u"Low", u"1"});
    choices.Add({u"High", u"2"});
    auto& option = Construct<CFdtOptionControl>();
    auto& next = Construct<CFdtOptionControl>();
    for (auto* control : {&option, &next}) {
        control->SetChoices(choices);
        control->CreateControl();
    }
    // Moves the second control down so that the two do not lie on top of each other when clicked.
    next.SetPosition({0, 100});

    User::Click(option.GetButtonWindow(0));
    // The first choice is checked from the start, as the "x-" of the untouched control below
    // shows, so clicking it is no change.
    EXPECT_EQ(Sent(), Events{});
    User::Click(option.GetButtonWindow(1));
    EXPECT_EQ(Sent(), Events{"option 12=2"});
    EXPECT_EQ(Checks(option) + Checks(next), "-xx-");

    // No choice has tag 3, so no button stays checked. The next update names no value at all, and
    // that selects the first choice again.
    Update(option, u"value='3'");
    EXPECT_EQ(Checks(option), "--");
    Update(option, u"enabled='0'");
    EXPECT_EQ(Checks(option), "(x)(-)");
}

TEST_F(Option, TakesOverTheRadioButtonsOfATemplate) {
    HWND high = DialogItem(WindowClass::Button, BS_AUTORADIOBUTTON | WS_DISABLED);
    CButton(high).SetCheck(true);
    CChoiceCollection choices;
    // A choice without a window gets no button, so only High and Low are counted by Checks.
    choices.Add({u"Hold", u"0", nullptr});
    choices.Add({u"High", u"2", high});
    choices.Add({u"Low", u"1", DialogItem(WindowClass::Button, BS_AUTORADIOBUTTON)});
    auto& option = Construct<CFdtOptionControl>();
    option.AttachToDialogItems(nullptr, nullptr, choices);
    option.RefreshEnabled();
    // The selection comes from the button that was already checked in the template, not from the
    // first choice.
    EXPECT_EQ(option.GetChoices().GetSelected().GetTag(), u"2");
    EXPECT_EQ(Checks(option), "(x)-");

    User::Click(User::FindByText(view.Handle(), u"Low"));
    EXPECT_EQ(Sent(), Events{"option 12=1"});
}

class BitList : public ControlFixture {
protected:
    CFdtBitEnumeratedControl& WithMasks(std::initializer_list<uint32_t> masks) {
        std::vector<CBitEnumerator> flags;
        for (const uint32_t mask : masks)
            flags.emplace_back(u"Flag", u"Help", mask);
        auto& list = Construct<CFdtBitEnumeratedControl>();
        // The flags are set before CreateControl, which makes one box for each of them.
        list.SetBitEnumerators(flags);
        list.CreateControl();
        return list;
    }
};

TEST_F(BitList, AClickSendsAllFlagsAlsoThoseWithoutABox) {
    auto& list = WithMasks({1, 2, 12});
    EXPECT_EQ(view.tips[list.GetButtonWindow(2)], u"Help");
    // The value is bit 31 plus 4 plus 1. Mask 12 needs both 8 and 4, so its box stays empty
    // although 4 is set.
    Update(list, u"value='2147483653'");
    EXPECT_EQ(Checks(list), "x--");
    for (const size_t index : {1, 2, 2})
        User::Click(list.GetButtonWindow(index));
    // The first click adds 2, the second sets 8 beside the 4 already there, and the third clears
    // both. Bit 31 has no box and is sent along unchanged each time.
    EXPECT_EQ(Sent(), (Events{"bits 12=2147483655", "bits 12=2147483663", "bits 12=2147483651"}));
}

TEST_F(BitList, WithoutAValueItsBoxesAreDisabled) {
    auto& list = WithMasks({1, 2});
    // The order matters, since each step starts from what the one before left: '-1' is not taken
    // as a value, so the 2 stays and the boxes show "-x", not "xx".
    const std::pair<std::u16string, std::string> steps[] = {
        {u"", "(-)(-)"},
        {u"value='abc'", "(-)(-)"},
        {u"value='2'", "-x"},
        {u"value='-1'", "-x"},
        {u"value='2' available='0'", "(-)(-)"},
        {u"enabled='1'", "(-)(-)"},
    };
    for (const auto& [attributes, checks] : steps) {
        Update(list, attributes);
        list.RefreshEnabled();
        EXPECT_EQ(Checks(list), checks) << ToUtf8(attributes);
    }
    User::Click(list.GetButtonWindow(0));
    EXPECT_EQ(Sent(), Events{});
}

TEST_F(BitList, ShowsInconsistencyAndSendsAnInvalidValueMarked) {
    auto& list = WithMasks({1, 2});
    Update(list, u"value='1' inconsistentFlag='0'", u"<Validator type='numericRange' min='0' max='2'/>");
    // The tip shows the attribute's own text, so even '0' counts as an inconsistency.
    EXPECT_EQ(IconTip(list), u"0");
    User::Click(list.GetButtonWindow(1));
    // Adding 2 to 1 gives 3, above the maximum of 2. The value is sent all the same, but marked,
    // and the validator's message replaces the tip.
    EXPECT_EQ(Sent(), Events{"bits 12=3 invalid"});
    EXPECT_EQ(IconTip(list), u"Numeric value must be within 0 and 2");
}

TEST_F(BitList, TheKindWithBitIndicesCanAskForItsValue) {
    auto& list = Construct<CFdtBitEnumControl>();
    const auto box = [&](DWORD style = 0) {
        return DialogItem(WindowClass::Button, BS_AUTOCHECKBOX | style);
    };
    // The second argument is a bit index here, not a mask. Bit 1 has no box, and the box with
    // index -1 stands for no bit.
    list.AttachToDialogItems(
        nullptr, nullptr, {{u"", 0, box()}, {u"", 1, nullptr}, {u"", 3, box(WS_DISABLED)}, {u"", -1, box()}});
    list.RequestValue();
    EXPECT_EQ(Checks(list), "(-)(-)(-)");

    controller.onEvent = [](CUIEventBase& event) {
        if (auto* question = dynamic_cast<CBitEnumGetEvent*>(&event)) {
            // The answer 8 is bit 3, whose box is checked but stays disabled as in its template.
            question->SetValue(8);
            question->SetValueSupplied();
        }
        return true;
    };
    list.RequestValue();
    EXPECT_EQ(Checks(list), "-(x)-");
    User::Click(list.GetButtonWindow(2));
    User::Click(list.GetButtonWindow(0));
    // The box with index -1 sends nothing; the one for bit 0 turns 8 into 9.
    EXPECT_EQ(Sent(), Events{"bits 12=9"});
    EXPECT_EQ(list.GetState(), ControlState::Modified);

    Update(list, u"value='9' refreshing='1'");
    EXPECT_EQ(list.GetState(), ControlState::Normal);
}
} // namespace
