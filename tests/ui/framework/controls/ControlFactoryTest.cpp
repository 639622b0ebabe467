/*
 * Makes controls from layout elements and checks their sizes, ids, attributes and events. Make
 * wraps one element in an application area, hands it to the shared factory and gives back the
 * control, or null if there is none of the wanted type. Since the factory is shared by the whole
 * process, the fixture registers its custom factory only for its own lifetime. Simulated input
 * then shows whether what the element said has reached the control.
 */
#include "platform/windows/controls/ComboBox.h"
#include "platform/windows/controls/Edit.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/choices/FdtBitEnumeratedControl.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/framework/controls/displays/FdtButtonControl.h"
#include "ui/framework/controls/displays/FdtImageControl.h"
#include "ui/framework/controls/factory/CustomControlFactory.h"
#include "ui/framework/controls/factory/FdtControlFactory.h"
#include "ui/framework/controls/fields/FdtTextControl.h"

#include <fstream>

namespace {
class ControlFactory : public ControlFixture {
protected:
    /// Deletes the control made before.
    template <class Control = CFdtControlBase>
    Control* Make(const std::u16string& element) {
        // Destroys the former control and its windows first, so pointers from an earlier call are
        // no longer valid and searches in the view find just the new control.
        controls.clear();
        const auto layout =
            Loaded(u"<ApplicationArea enableIconTooltip='1'>" + element + u"</ApplicationArea>");
        controls.push_back(factory.CreateControl(layout.documentElement().firstChild(), &view, &controller));
        // The control is stored before the cast, so it stays owned by the fixture even when the
        // cast gives null.
        return dynamic_cast<Control*>(controls.back().get());
    }

    CFdtControlFactory& factory = CFdtControlFactory::Instance();
    CCustomControlFactory custom;
    // Declared after custom and so released before it, which keeps the shared factory from holding
    // on to a destroyed one.
    Registration registration = factory.SetCustomFactory(&custom);
};

TEST_F(ControlFactory, MakesEachKindInItsOwnSize) {
    const struct {
        std::u16string name;
        SIZE size;
        /// With a width of 0 and a height of 40 asked for.
        SIZE overwritten;
    } kinds[] = {
        {u"FdtTextControl", {391, 32}, {241, 40}},       {u"FdtPackedAsciiControl", {391, 32}, {241, 40}},
        {u"FdtNumericControl", {391, 32}, {391, 32}},    {u"FdtComboBoxControl", {391, 32}, {391, 32}},
        {u"FdtDatePickerControl", {336, 32}, {336, 40}}, {u"FdtBitEnumeratedControl", {176, 32}, {176, 32}},
        {u"FdtButtonControl", {75, 25}, {75, 25}},       {u"FdtCaptionControl", {400, 20}, {400, 40}},
        {u"FdtStaticTextControl", {400, 28}, {400, 40}}, {u"FdtStaticControl", {400, 20}, {400, 20}},
    };
    // A width of 0 takes the 150 pixels of the edit field away from the text controls, 391 to 241.
    // The date picker takes just the height, and the numeric field ignores both.
    for (const auto& [name, size, overwritten] : kinds) {
        SCOPED_TRACE(ToUtf8(name));
        const auto* control = Make(u"<" + name + u" label='Range' tag='14'/>");
        ASSERT_TRUE(control);
        EXPECT_EQ(control->GetControlType(), name);
        EXPECT_EQ(control->GetTag(), u"14");
        EXPECT_TRUE(User::FindByText(view.Handle(), u"Range"));
        EXPECT_EQ(control->GetSize(), size);
        control =
            Make(u"<" + name + u"><OverwriteSize controlWidth='0' controlHeight='40'/></" + name + u">");
        EXPECT_EQ(control->GetSize(), overwritten);
    }
}

TEST_F(ControlFactory, GivesNothingForWhatItDoesNotKnowAndLeavesNoWindowAfterAFailure) {
    // The empty string leaves the application area without a first child, and 'fdtTextControl'
    // shows that the case of a name counts.
    for (const auto* node :
         {u"<!-- note -->", u"text", u"<FdtLEDControl/>", u"<fdtTextControl/>", u"",
          u"<FdtImageControl imagePath='missing.bmp'/>", u"<FdtImageControl resourceId='9'/>"})
        EXPECT_FALSE(Make(node)) << ToUtf8(node);
    EXPECT_THROW(Make(u"<FdtTextControl groupType='first'/>"), std::runtime_error);
    // Make has removed the earlier controls, so a window found here could only be a remnant of the
    // failed one.
    EXPECT_TRUE(User::Children(view.Handle()).empty());
}

TEST_F(ControlFactory, GeneratesIdsOnlyForElementsWithoutOne) {
    const int32_t first = Make(u"<FdtButtonControl/>")->GetControlId();
    // Only a lower bound can be checked, because other tests may already have drawn ids from the
    // shared factory.
    EXPECT_GE(first, 20000);
    EXPECT_EQ(Make(u"<FdtButtonControl controlId='5'/>")->GetControlId(), 5);
    // An id that is not a number counts as none. The result is exactly first + 1, so the given 5
    // used up no generated id.
    EXPECT_EQ(Make(u"<FdtStaticControl controlId='x'/>")->GetControlId(), first + 1);
}

TEST_F(ControlFactory, ReadsAllOfATextField) {
    auto* field = Make<CFdtTextControl>(
        u"<FdtTextControl tag='2' unit='s' stringLength='3' groupType='4'><Location x='5' newRow='0' "
        u"column=''/>"
        u"<OverwriteLabelLines labelLines='4'/><Validator type='numericRange' max='99'/></FdtTextControl>");
    EXPECT_EQ(field->GetPosition(), (POINT{5, 0}));
    EXPECT_EQ(RectInView(field->Handle()), MakeRect(191, 0, 150, 24));
    EXPECT_EQ(field->GetSize().cy, 4 * GetTextExtent(u"(").cy);
    // An empty column counts as 1.
    EXPECT_EQ(std::tuple(field->IsNewRow(), field->GetColumn(), field->GetGroupType()),
              std::tuple(false, 1, 4));
    EXPECT_EQ(GetWindowText(field->GetUnitWindow()), u"s");

    User::Replace(field->Handle(), u"12345");
    User::Press(VK_RETURN);
    // The five characters typed are cut to the string length of 3, and 123 is above the maximum of
    // 99, so it goes out marked.
    EXPECT_EQ(Sent(), Events{"text 2=123 invalid"});
    Update(*field, u"modified='1'");
    EXPECT_EQ(IconTip(*field), u"This value is modified!");
}

TEST_F(ControlFactory, AnElementThatIsNotEnabledStaysSoWhateverItsDataSay) {
    for (const std::u16string name : {u"FdtTextControl", u"FdtNumericControl"}) {
        // Here 'true' does not enable the field. Text and numeric fields become read-only but
        // their windows stay enabled, unlike the combo box and date picker below.
        auto* field = Make<CFieldControl>(u"<" + name + u" enabled='true'/>");
        Update(*field, u"enabled='1'");
        EXPECT_TRUE(CEdit(field->Handle()).IsReadOnly() && IsWindowEnabled(field->Handle()));
    }
    for (const std::u16string name : {u"FdtComboBoxControl", u"FdtDatePickerControl"}) {
        auto* field = Make<CFieldControl>(u"<" + name + u" enabled='0'/>");
        Update(*field, u"enabled='1'");
        EXPECT_FALSE(IsWindowEnabled(field->Handle()));
    }
    auto* list = Make<CFdtBitEnumeratedControl>(
        u"<FdtBitEnumeratedControl enabled='0'><BitEnumeratorList><BitEnumerator label='Trim' value='4'/>"
        u"</BitEnumeratorList></FdtBitEnumeratedControl>");
    Update(*list, u"value='4' enabled='1'");
    EXPECT_EQ(GetWindowText(list->GetButtonWindow(0)), u"Trim");
    EXPECT_FALSE(IsWindowEnabled(list->GetButtonWindow(0)));
}

TEST_F(ControlFactory, ChoicesFormatsAndActionsReachTheirControls) {
    User::Choose(Make<CFdtComboBoxControl>(u"<FdtComboBoxControl tag='4'><Choice caption='bar' tag='7'/>"
                                           u"</FdtComboBoxControl>")
                     ->Handle(),
                 0);
    // The value 0.25 lies halfway between two values with one decimal and is sent as 0.2.
    auto* number = Make<CFdtTextControl>(u"<FdtNumericControl tag='16' editFormat='%.1f'/>");
    Update(*number, u"valueType='EFloat'");
    User::Replace(number->Handle(), u"0.25");
    User::Press(VK_RETURN);
    User::Click(Make<CFdtButtonControl>(u"<FdtButtonControl actionId='502'/>")->Handle());
    // Without an actionId the button sends -1 and adds its tag.
    User::Click(Make<CFdtButtonControl>(u"<FdtButtonControl tag='OK'/>")->Handle());
    EXPECT_EQ(Sent(), (Events{"combo 4=7 at 0", "text 16=0.2", "action 502", "action -1 tag OK"}));
}

TEST_F(ControlFactory, AnImageHasItsOwnSizeOrTheOneGivenAndMayRaiseAnAction) {
    const TemporaryFolder folder;
    // The unnamed stream closes at the end of this statement, so the file is complete before a
    // control loads it.
    std::ofstream(folder.Path() / "a.svg")
        << "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='30'/>";
    const auto image = [&](const std::u16string& attributes) {
        return Make<CFdtImageControl>(u"<FdtImageControl imagePath='" + folder.File(u"a.svg") + u"' " +
                                      attributes + u"/>");
    };
    // A width alone is ignored and the picture keeps its 40 by 30; the size changes only when both
    // are given.
    EXPECT_EQ(image(u"width='80'")->GetSize(), (SIZE{40, 30}));
    EXPECT_EQ(image(u"width='80' height='20'")->GetSize(), (SIZE{80, 20}));
    // Sends nothing, as this image has no actionId.
    User::Click(image(u"")->Handle());
    User::Click(image(u"actionId='9'")->Handle());
    EXPECT_EQ(Sent(), Events{"action 9"});
}

TEST_F(ControlFactory, TheCustomFactoryThatIsStillAliveServes) {
    {
        const auto second = std::make_unique<CCustomControlFactory>();
        // Released before second is destroyed at the end of the block, after which the fixture's
        // own factory serves again.
        const Registration secondRegistration = factory.SetCustomFactory(second.get());
    }
    EXPECT_TRUE(Make(u"<FdtStaticControl/>"));
    // With no custom factory registered, this element gives no control.
    registration.reset();
    EXPECT_FALSE(Make(u"<FdtStaticControl/>"));
}
} // namespace
