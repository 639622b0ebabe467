// The framework as a user meets it. With TEST_PICTURES naming a folder, the tests leave pictures there.
#include "platform/com/Registry.h"
#include "platform/windows/controls/Static.h"
#include "tests/support/ui/HostedControl.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/ui/framework/activex/SampleUserInterface.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace {
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using Lines = std::vector<std::string>;
using SampleUI = HostedControl<SampleEditModel>;

constexpr SIZE ScreenSize = {1160, 780};
// Kinds of notification that the model's method proxy handles: the first carries a page as XML and
// the second returns the window to the normal view.
constexpr int32_t METHOD_PAGE = 5000;
constexpr int32_t METHOD_ENDED = 5001;

struct WholeUserInterface : testing::Test {
    WholeUserInterface() {
        SetRegistryFile({});
        ui.Show(desktop.Window(), MakeRect({}, ScreenSize));
        EXPECT_TRUE(ui.Init(dtm.Get()));
        // Drops the lines from Init, so that the tests see only the calls they cause themselves.
        dtm->TakeCalls();
    }

    HWND Text(std::u16string_view text) const { return User::FindByText(ui.Window(), text); }
    /// A row's windows are its label, its state icon and then its field.
    HWND InRow(std::u16string_view label, int position) const {
        // Looks through the siblings of the label's window. The position counts from the label and
        // may be negative: -1 is the window just before it. Beyond either end, at() throws.
        const auto windows = User::Children(GetParent(Text(label)));
        return windows.at(std::ranges::find(windows, Text(label)) - windows.begin() + position);
    }
    HWND Icon(std::u16string_view label) const { return InRow(label, 1); }
    HWND Field(std::u16string_view label) const { return InRow(label, 2); }
    int IconNumber(std::u16string_view label) const { return CStatic(Icon(label)).GetImage().ResourceId(); }
    INavigationArea& Navigation() const { return *ui.Controller().GetNavigationArea(); }

    void TakePicture(const std::string& name) const {
        // Happens with or without a folder, so that taking pictures does not change how a test
        // runs.
        User::Settle();
        if (const char* folder = std::getenv("TEST_PICTURES")) {
            EXPECT_TRUE(User::SavePicture(desktop.Window(), std::filesystem::path(folder) / (name + ".png")));
        }
    }

    // The order matters: `ui` is destroyed first, while its DTM and the desktop that holds its
    // window still exist.
    TestDesktop desktop{ScreenSize};
    ComPtr<SampleDtm> dtm = MakeObject<SampleDtm>();
    SampleUI ui;
};

TEST_F(WholeUserInterface, EveryFieldTakesInputAndReachesTheDtm) {
    TakePicture("opened");
    // Becomes "PT-20700": letters turn to capitals, "~" is not a packed ASCII character, and the
    // "x" would be the ninth where the layout allows eight.
    User::Replace(Field(u"Tag"), u"pt~-20700x");
    User::Replace(Field(u"Description"), u"Feed <b>&</b> drain");
    User::Replace(Field(u"Sensor limit"), u"5");
    User::Choose(Field(u"Damping"), 2);
    User::Click(Text(u"Too low"));
    User::Click(Text(u"Square root"));
    // Current is bit 3, so 8 joins the starting value of 2 and 10 is written.
    User::Click(Text(u"Current"));
    User::Replace(GetDlgItem(Field(u"Gateway"), 3), u"42");
    User::Replace(Field(u"Upper range value"), u"3x00.5");
    User::PickDate(Field(u"Last calibration"), 2024, 3, 20);
    // A field is written when the next step takes the focus from it, so the lines follow the order
    // of input. Sensor limit has none because it is disabled, and the "x" typed into the range
    // value was dropped.
    EXPECT_THAT(dtm->TakeCalls(),
                ElementsAre("write 1 1 PT-20700", "write 1 2 Feed <b>&</b> drain", "write 1 3 2",
                            "write 1 4 5", "write 1 5 1", "write 1 6 10", "write 1 7 192.168.0.42",
                            "write 1 8 300.5", "write 1 9 2024-03-20"));
    EXPECT_EQ(GetWindowText(Field(u"Sensor limit")), u"1000");
    EXPECT_EQ(IconNumber(u"Tag"), SharedIcon::Modified);
    EXPECT_EQ(User::ToolTipAt(Icon(u"Tag")), u"This value is modified!");

    // The window before this text is the picture, whose action is 7.
    User::Click(InRow(u"Set the loop to manual before the zero is trimmed.", -1));
    User::Click(Text(u"Apply"));
    EXPECT_THAT(ui.Model().actions, ElementsAre(7, SampleEditModel::Apply));

    // Above the maximum of 1000, so Enter ends the entry with an error and without a write. The
    // error also rises to the root entry of the tree, and the last check confirms that 2000 did
    // not reach the DTM.
    User::Replace(Field(u"Upper range value"), u"2000");
    User::Press(VK_RETURN);
    EXPECT_THAT(ToUtf8(User::ToolTipAt(Icon(u"Upper range value"))), HasSubstr("1000"));
    EXPECT_EQ(Navigation().GetMaxRootState(), ViewState::Error);
    TakePicture("edited");

    User::ClickTreeItem(Navigation().GetHwnd(), Navigation().FindItemByViewId(2));
    User::Replace(GetDlgItem(ui.Controller().FindView(2)->GetHwnd(), NotesPage::EditItem), u"Valve replaced");
    EXPECT_EQ(Navigation().GetEntry(Navigation().FindItemByViewId(2))->state, ViewState::Modified);
    TakePicture("notes");
    EXPECT_EQ(dtm->TakeCalls(), Lines{});
}

TEST_F(WholeUserInterface, ARefusedValueIsExplainedAtItsField) {
    dtm->writeError = u"The device is write-protected.";
    User::Replace(Field(u"Description"), u"New");
    // The click moves the focus and so ends the entry. The DTM records the write even though it
    // refuses it.
    User::Click(Text(u"OK"));
    EXPECT_EQ(dtm->TakeCalls(), Lines{"write 1 2 New"});
    EXPECT_EQ(IconNumber(u"Description"), SharedIcon::Error);
    EXPECT_EQ(User::ToolTipAt(Icon(u"Description")), dtm->writeError);
}

TEST_F(WholeUserInterface, NothingButTheUserEndsTheTyping) {
    // The typing goes on through a refresh, a click in the tool bar and a change of size. None of
    // them may take the focus, replace the text or write it: "12", "3" and ".5" must arrive as a
    // single 123.5 once Tab is pressed.
    User::Replace(Field(u"Upper range value"), u"12");
    ui.Notify(UpdatersRan, u"8");
    User::Type(u"3");
    User::ClickToolBarButton(ui.Area(WindowClass::ToolBar), SampleEditModel::ToggleTree);
    EXPECT_FALSE(IsWindowVisible(Navigation().GetHwnd()));
    ui.Move(MakeRect(0, 0, 600, 400));
    User::Type(u".5");
    EXPECT_EQ(dtm->TakeCalls(), Lines{});
    TakePicture("small");
    User::Press(VK_TAB);
    EXPECT_EQ(dtm->TakeCalls(), Lines{"write 1 8 123.5"});
}

TEST_F(WholeUserInterface, TabGoesRoundWithoutWritingAndEnterClicksOnce) {
    ASSERT_EQ(GetFocus(), Navigation().GetHwnd());
    std::vector<HWND> stops;
    do {
        User::Press(VK_TAB);
        stops.push_back(GetFocus());
    } while (GetFocus() != Navigation().GetHwnd() && stops.size() < 40);
    EXPECT_THAT(stops,
                testing::IsSupersetOf({Text(u"Trim zero"), Field(u"Tag"), Field(u"Description"),
                                       Field(u"Damping"), Text(u"Too high"), Text(u"Linear"),
                                       GetDlgItem(Field(u"Gateway"), 3), Field(u"Upper range value"),
                                       Field(u"Last calibration"), Text(u"OK"), Navigation().GetHwnd()}));
    // From the tree, going backwards leads to the last stop, the Apply button. Enter must click it
    // just once, so the list holds one action.
    User::Press(VK_TAB, User::Modifier::Shift);
    User::Press(VK_RETURN);
    EXPECT_THAT(ui.Model().actions, ElementsAre(SampleEditModel::Apply));
    EXPECT_EQ(dtm->TakeCalls(), Lines{});
}

TEST_F(WholeUserInterface, AnObserverChangesNothing) {
    ui.Notify(DTMInfoChanged, u"<DTMInfo userLevel='observer'/>");
    User::Replace(Field(u"Description"), u"New");
    User::Replace(GetDlgItem(Field(u"Gateway"), 3), u"42");
    // Covers a check box, an option, a flag and two buttons. Had the trim been started, an execute
    // line would be among the DTM's calls.
    for (const auto* text : {u"Too low", u"Square root", u"Current", u"Trim zero", u"OK"})
        User::Click(Text(text));
    EXPECT_FALSE(IsWindowEnabled(Field(u"Damping")));
    EXPECT_FALSE(IsWindowEnabled(Field(u"Last calibration")));
    EXPECT_EQ(dtm->TakeCalls(), Lines{});
    TakePicture("observer");
}

TEST_F(WholeUserInterface, AMethodTakesOverTheWindowAndGivesItBack) {
    // Puts the given controls on a page, along with the data for "applied" and a Response to be
    // filled in: the clicked button's tag and the value that was entered replace the blank and the
    // 0.
    const auto page = [](const std::u16string& controls) {
        return u"<MethodPage><UILayoutDescription><ApplicationArea>"
               u"<GenericView viewId='1' layoutManager='SingleColumnLayout' autoSizeLables='1'>"
               u"<FdtCaptionControl label='Zero trim'/>" +
               controls +
               u"</GenericView></ApplicationArea></UILayoutDescription>"
               u"<ControlData tag='applied' value='0' unit='mbar' enabled='1'/>"
               u"<Response clicked=''><Value tag='applied' value='0'/></Response></MethodPage>";
    };
    User::Click(Text(u"Trim zero"));
    EXPECT_EQ(dtm->TakeCalls(), Lines{"execute Sample.Control trim"});
    ui.Notify(METHOD_PAGE, page(u"<FdtTextControl label='Applied pressure' tag='applied'/>"
                                u"<FdtButtonControl label='Next' tag='next' groupType='1'/>"
                                u"<FdtButtonControl label='Abort' tag='abort' groupType='1'/>"));
    TakePicture("method");
    EXPECT_FALSE(IsWindowVisible(Navigation().GetHwnd()));
    EXPECT_FALSE(IsWindowEnabled(Text(u"OK")));
    EXPECT_EQ(GetWindowRect(ui.Area(WindowClass::ToolBar)).Height(), 0);

    // The next page arrives while the button of the present one is still in its click.
    dtm->onMethodResponse = [&] {
        ui.Notify(METHOD_PAGE, page(u"<FdtButtonControl label='Done' tag='done'/>"));
    };
    User::Replace(Field(u"Applied pressure"), u"0.25");
    User::Click(Text(u"Next"));
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre(AllOf(HasSubstr(R"(clicked="next")"),
                                                    HasSubstr(R"(<Value tag="applied" value="0.25"/>)"))));

    dtm->onMethodResponse = [&] { ui.Notify(METHOD_ENDED); };
    // The last page is operated by keyboard: Tab reaches Done and Space clicks it. The method ends
    // within that click, and after it the areas, the user level and normal writing must be back.
    User::Press(VK_TAB);
    User::Press(VK_SPACE);
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre(HasSubstr(R"(clicked="done")")));
    EXPECT_TRUE(IsWindowVisible(Navigation().GetHwnd()));
    EXPECT_GT(GetWindowRect(ui.Area(WindowClass::ToolBar)).Height(), 0);
    EXPECT_EQ(ui.Controller().GetUserLevel(), u"maintenance");
    User::Choose(Field(u"Damping"), 0);
    EXPECT_EQ(dtm->TakeCalls(), Lines{"write 1 3 0"});
}

TEST_F(WholeUserInterface, ClosingOneOfTwoLeavesTheOtherWhole) {
    // Two heights of 385 and a gap of 10 fill the screen height of 780, so neither control covers
    // the other.
    ui.Move(MakeRect(0, 0, ScreenSize.cx, 385));
    const auto otherDtm = MakeObject<SampleDtm>();
    // Both DTMs have a text under the same key. After the second control has closed, the message
    // must again be the first one's, with its limits filled in: "From 0 to 1000, please."
    dtm->texts[u"UI_TEXT_20"] = u"From {min} to {max}, please.";
    otherDtm->texts[u"UI_TEXT_20"] = u"The other's text";
    SampleUI other;
    other.Show(desktop.Window(), MakeRect(0, 395, ScreenSize.cx, 385));
    other.Init(otherDtm.Get(), u"8");
    User::Click(User::FindByText(other.Window(), u"Too low"));
    TakePicture("two");
    EXPECT_TRUE(other.Close());
    EXPECT_THAT(otherDtm->TakeCalls(),
                ElementsAre("register Sample.Control 8 lock", "write 1 4 5", "unregister 8 unlock"));

    // This needs the custom factory, the validators' texts, the icons and both hooks.
    ui.Controller().ParseLayout(SampleLayout);
    User::Replace(Field(u"Upper range value"), u"2000");
    User::Press(VK_TAB);
    EXPECT_EQ(IconNumber(u"Upper range value"), SharedIcon::Error);
    EXPECT_EQ(User::ToolTipAt(Icon(u"Upper range value")), u"From 0 to 1000, please.");
    // The first Tab left the range field for the date and this one goes on to OK, which Enter then
    // clicks.
    User::Press(VK_TAB);
    User::Press(VK_RETURN);
    EXPECT_THAT(ui.Model().actions, ElementsAre(SampleEditModel::Ok));
    EXPECT_TRUE(ui.Close());
    // No write line comes before it, as the 2000 was refused in the field.
    EXPECT_EQ(dtm->TakeCalls(), Lines{"unregister 7 unlock"});
}

} // namespace
