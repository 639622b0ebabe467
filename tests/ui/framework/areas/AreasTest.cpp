/*
 * Drives the parts of a hosted frame that surround its views: action buttons, identification
 * lines, toolbar, status bar and navigation tree. The tests go in through the controller's area
 * interfaces, notifications and simulated clicks, then read back rectangles, pixels, pane texts
 * and tree icons. What the frame reports is compared as lines of text taken from Events or from
 * the model's calls. Areas adds picture files for the parts that draw them, while Navigation
 * begins with a parsed tree and an emptied event list.
 */
#include "platform/fdt/NotificationKind.h"
#include "platform/windows/controls/Static.h"
#include "platform/windows/controls/ToolBar.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/ui/framework/FrameFixture.h"
#include "ui/framework/areas/SharedIcons.h"

#include <fstream>

namespace {

constexpr COLORREF Red = RGB(0xFF, 0, 0);

struct Areas : InitializedFrame {
    /// Green with a red right half.
    std::u16string Picture(int width, int height) const {
        // The file name is fixed, so a later call overwrites the picture of an earlier one, which
        // must have been loaded by then. The stream closes on return, before the caller can open
        // the path.
        std::ofstream file(folder.Path() / "picture.ppm");
        file << "P3 " << width << ' ' << height << " 255\n";
        for (int pixel = 0; pixel < width * height; ++pixel)
            file << (pixel % width < width / 2 ? "0 255 0\n" : "255 0 0\n");
        return folder.File(u"picture.ppm");
    }
    HWND Button(std::u16string_view label) const { return User::FindByText(control.Window(), label); }

    TemporaryFolder folder;
    IUIController& controller = control.Controller();
};

TEST_F(Areas, ActionButtonsStandInTheOrderInWhichTheyCame) {
    IActionArea& actions = *controller.GetActionArea();
    actions.AddButton(50, u"OK", ButtonPlacement::Right);
    actions.AddButton(200, u"Cancel", ButtonPlacement::Right);
    actions.AddButton(1, u"Help", ButtonPlacement::Left);
    actions.AddButton(2, u"Fixed", ButtonPlacement::Fixed, MakeRect(300, 2, 40, 20));
    // The number 50 already belongs to OK, so a second button with it is refused even at another
    // placement.
    EXPECT_FALSE(actions.AddButton(50, u"Twice", ButtonPlacement::Left));
    EXPECT_EQ(RectInParent(Button(u"OK")), MakeRect(580, 8, 100, 28));
    // OK covers 580 to 680, and after a gap of 10 pixels the later Cancel starts at 690.
    EXPECT_EQ(RectInParent(Button(u"Cancel")).left, 690);
    EXPECT_EQ(RectInParent(Button(u"Help")).left, 10);
    EXPECT_EQ(RectInParent(Button(u"Fixed")), MakeRect(300, 2, 40, 20));

    // Removes the clicked button while its own click is still being reported, so the area has to
    // cope with losing it at that moment. The replacement has the old number but counts as the
    // newest, and so takes the last place at 690.
    control.Model().events.onEvent = [&](CUIEventBase&) {
        return actions.RemoveButton(50) && actions.AddButton(50, u"Next", ButtonPlacement::Right);
    };
    User::Click(Button(u"OK"));
    EXPECT_EQ(RectInParent(Button(u"Next")).left, 690);
    actions.EnableButton(200, false);
    User::Click(Button(u"Cancel"));
    // Cancel was disabled before its click, so OK's click is the only one reported.
    EXPECT_EQ(Events(), Lines{"action 50"});
    EXPECT_FALSE(actions.SetButtonText(u"Nobody's", 99));
}

TEST_F(Areas, TheActionBackgroundIsScaledAndMakesRoomForItself) {
    IActionArea& actions = *controller.GetActionArea();
    actions.AddButton(1, u"Help", ButtonPlacement::Left);
    EXPECT_FALSE(actions.SetBackgroundBitmap(folder.File(u"missing.bmp")));
    EXPECT_TRUE(actions.SetBackgroundBitmap(Picture(200, 50)));
    EXPECT_EQ(RectInParent(Button(u"Help")).left, 123);
    // This point lies in the left half of the picture, which is green in the file but appears in
    // the button face colour here. The red half is drawn as it is.
    EXPECT_EQ(User::PixelAt(actions.GetHwnd(), {30, 20}), GetSysColor(COLOR_BTNFACE));
    EXPECT_EQ(User::PixelAt(actions.GetHwnd(), {90, 20}), Red);

    actions.SetBackgroundText(u"Demo", {.lfHeight = 5}, Red);
    // The font height asked for is 5, yet the room made fits the text measured at height 25, plus
    // 26 pixels.
    EXPECT_EQ(RectInParent(Button(u"Help")).left, GetTextExtent(u"Demo", {.lfHeight = 25}).cx + 26);
}

TEST_F(Areas, TheIdentificationLinesStandBetweenThePictures) {
    IIdentificationArea& identification = *controller.GetIdentificationArea();
    identification.SetThirdLine(u"Model");
    identification.SetLeftPictureFile(Picture(200, 98));
    identification.SetRightPicture(LoadImageFile(Picture(60, 20)));
    // An empty picture does not displace the one set before: the red pixel checked below still
    // comes from the 60 by 20 picture.
    identification.SetRightPicture({});
    const HWND line = Button(u"Model");
    // The left picture is 200 by 98 and takes up 100 pixels, so the line starts at 120 instead of
    // 20.
    EXPECT_EQ(RectInParent(line), MakeRect(120, 44, 600, 13));
    EXPECT_EQ(User::PixelAt(GetParent(line), {785, 15}), Red);
    EXPECT_EQ(User::PixelAt(line, {500, 5}), RGB(0xFF, 0xFF, 0xFF));

    // No picture comes from this resource, and the old one gives up its room: the line moves back
    // to 20.
    identification.SetLeftPictureResource(4711);
    EXPECT_EQ(RectInParent(line).left, 20);
}

TEST_F(Areas, ToolbarButtonsReportTheirStateAndExplainThemselves) {
    IToolbarArea& toolbar = *controller.GetToolbarArea();
    const HWND window = control.Area(WindowClass::ToolBar);
    const auto tip = [&](int command) {
        const RECT rect = CToolBarCtrl(window).GetButtonRect(command);
        return User::ToolTipAt(window, POINT{rect.left + 5, rect.top + 5});
    };
    const HICON icon = CSharedIcons::GetIcon(20);
    toolbar.AddIconButton(10, icon, ToolbarButtonKind::Checked, u"Tree");
    toolbar.AddSeparator();
    toolbar.AddFileButton(11, Picture(32, 30), ToolbarButtonKind::Plain, std::u16string(300, u'x'));
    toolbar.AddIconButton(12, icon, ToolbarButtonKind::DisabledPlain, u"Never");
    toolbar.AddResourceButton(13, 4711, ToolbarButtonKind::Plain, u"No picture");
    User::Settle();
    // Without a picture from its resource, button 13 is not added at all.
    EXPECT_FALSE(CToolBarCtrl(window).GetButton(13));

    // Button 10 starts checked, so its two clicks report unchecked and then checked. Button 11 is
    // plain and reports no state, and the disabled 12 reports nothing.
    for (const int command : {10, 10, 11, 12})
        User::ClickToolBarButton(window, command);
    EXPECT_EQ(Events(), (Lines{"action 10 unchecked", "action 10 checked", "action 11"}));
    EXPECT_EQ(tip(12), u"This button is currently disabled!");
    NMTTDISPINFO request;
    toolbar.GetToolTipText(11, request);
    // The 300 characters are cut to 255 before the three dots are added, 258 in total.
    EXPECT_EQ(request.text, std::u16string(255, u'x') + u"...");

    toolbar.RemoveButton(10);
    // Takes the removed button's number again, so a tooltip remembered for that number would show
    // up here as "Tree".
    toolbar.AddIconButton(10, icon, ToolbarButtonKind::Unchecked, u"New text");
    User::Settle();
    EXPECT_EQ(tip(10), u"New text");
}

TEST_F(Areas, TheStatusBarFollowsWhatANotificationMentions) {
    const CStatusBarCtrl bar(control.Area(WindowClass::StatusBar));
    // "<pane> <icon> <text>(<tooltip>)" for each pane that is not empty.
    const auto panes = [&] {
        Lines shown;
        for (int pane = 0; pane < 9; ++pane) {
            const auto texts = ToUtf8(bar.GetText(pane) + u'(' + bar.GetTipText(pane) + u')');
            if (const int icon = bar.GetIcon(pane).ResourceId(); icon != 0 || texts != "()")
                shown.push_back(std::to_string(pane) + ' ' + std::to_string(icon) + ' ' + texts);
        }
        return shown;
    };
    control.Notify(DTMInfoChanged, u"<DTMInfo isCommunicating='1' modifiedInDevice='true'/>");
    EXPECT_EQ(panes(), (Lines{"0 5 Connected()", "1 16 (Communication with device is in progress)",
                              "3 31 (ValidModified)", "4 37 (Data modified in device)"}));

    control.Notify(DTMInfoChanged, u"<DTMInfo state='online' dataSetState='allDataLoaded' "
                                   u"isCommunicating='true' modifiedInDevice='0'/>");
    IStatusArea& status = *controller.GetStatusArea();
    status.SetDataAccess(IStatusArea::DataAccess::DeviceLocked);
    status.SetDeviceStatus(IStatusArea::DeviceStatus::OffSpecification);
    status.SetDirectMode(true);
    status.SetMessageText(u"Wait");
    // The lower-case 'online' ends up as Disconnected, while 'Online' below gives Connected. Pane
    // 4 is empty again because modifiedInDevice is now '0'.
    EXPECT_EQ(panes(), (Lines{"0 2 Disconnected()", "2 9 Device locked()", "3 0 (AllDataLoaded)",
                              "5 15 (Direct mode)", "6 35 (Off specification)", "8 0 Wait()"}));

    // The state is applied although modifiedInDevice cannot be read, so a notification that
    // returns E_FAIL may still have changed the bar.
    EXPECT_EQ(control.Notify(DTMInfoChanged, u"<DTMInfo state='Online' modifiedInDevice='maybe'/>"), E_FAIL);
    EXPECT_EQ(bar.GetText(0), u"Connected");
}

// Starts with entry 3 as the parent of 4 and 5, and entry 6 beside it. Views are parsed for 3, 4
// and 5 but not for 6.
struct Navigation : InitializedFrame {
    Navigation() {
        Parse(u"<Entry label='Group' assignedApplicationViewId='3'>"
              u"  <Entry assignedApplicationViewId='4' tag='four'/><Entry assignedApplicationViewId='5'/>"
              u"</Entry>"
              u"<Entry assignedApplicationViewId='6'/>",
              ViewWithField(3) + ViewWithField(4) + ViewWithField(5));
        // Drops what parsing has reported, so that a test sees only the events it causes itself.
        Events();
    }

    /// Of the views 3 to 6.
    std::vector<int> Icons() const {
        std::vector<int> icons;
        // A view without an entry yields icon 0, as 3 and 6 do once the tree is rebuilt without
        // them.
        for (const int32_t viewId : {3, 4, 5, 6})
            icons.push_back(tree.GetItemIcon(navigation.FindItemByViewId(viewId)).ResourceId());
        return icons;
    }
    void SetData(int32_t viewId, const std::u16string& attributes) const {
        control.Controller().UpdateView(viewId, u"<ControlData tag='" + FromUtf8(std::to_string(viewId)) +
                                                    u"' " + attributes + u"/>");
    }

    INavigationArea& navigation = *control.Controller().GetNavigationArea();
    CTreeViewCtrl tree{Tree()};
};

TEST_F(Navigation, AnEntryShowsTheWorstStateAtAndBelowIt) {
    SetData(4, u"modified='1'");
    EXPECT_EQ(Icons(), (std::vector{0, 0, 0, 0}));
    navigation.SetStateIconMode(StateIconMode::FromViews);
    // Icon 31 stands for modified and 34 for normal. Group 3 has no change of its own and takes 31
    // from entry 4.
    EXPECT_EQ(Icons(), (std::vector{31, 31, 34, 34}));
    SetData(5, u"semanticError='Too high'");
    EXPECT_EQ(Icons(), (std::vector{30, 31, 30, 34}));
    EXPECT_EQ(navigation.GetMaxRootState(), ViewState::Error);

    SetData(5, u"available='0'");
    navigation.SetStateIcon(ViewState::Normal, 36);
    // The new data replace the error of view 5. Its icon is now 29, but the group shows 31 again,
    // so a view that is not available ranks below a modified one.
    EXPECT_EQ(Icons(), (std::vector{31, 31, 29, 36}));
    EXPECT_EQ(control.Model().TakeCalls(), (Lines{"state 4", "state 5", "state 5"}));
}

TEST_F(Navigation, ARebuiltTreeStillShowsTheStatesOfTheViews) {
    navigation.SetStateIconMode(StateIconMode::FromViews);
    SetData(5, u"semanticError='Too high'");
    Parse(u"<Entry assignedApplicationViewId='4'/><Entry assignedApplicationViewId='5'/>", u"");
    // The second Parse brings no views along, yet entry 5 still shows the error icon 30 set before
    // it.
    EXPECT_EQ(Icons(), (std::vector{0, 34, 30, 0}));
    EXPECT_EQ(navigation.GetMaxRootState(), ViewState::Error);
}

TEST_F(Navigation, DescribedStatesCountOnlyInTheirMode) {
    const auto* states =
        u"<Views><ApplicationView viewID='x' state='4'/><ApplicationView viewID='4' state='3'/>"
        u"<ApplicationView viewID='5' state='9'/><ApplicationView viewID='6' state='7'/></Views>";
    navigation.SetViewStates(states);
    navigation.SetStateIconMode(StateIconMode::FromDescription);
    // States handed over before the mode is switched are not kept, which is why the same
    // description is passed again below.
    EXPECT_EQ(navigation.GetMaxRootState(), ViewState::Normal);
    navigation.SetViewStates(states);
    SetData(3, u"modified='1'");
    // In this mode an entry shows just its own described state. Group 3 stays at 34 despite its
    // modified data and the 31 of entry 4, and the 9 given for view 5 also shows as 34.
    EXPECT_EQ(Icons(), (std::vector{34, 31, 34, 12}));
}

TEST_F(Navigation, AnEntryCanBeAddedBetweenOthers) {
    const HTREEITEM four = navigation.FindItemByViewId(4);
    const HTREEITEM added = navigation.AddEntry(7, u"Between", tree.GetRootItem(), four)->item;
    EXPECT_EQ(tree.GetNextSiblingItem(four), added);
    EXPECT_EQ(tree.GetNextSiblingItem(added), navigation.FindItemByViewId(5));
}

TEST_F(Navigation, ClicksActivateViewsAndDeletingActivatesNone) {
    // The child entries must be unfolded first, because the clicks below need their rectangles on
    // the screen.
    navigation.ExpandAll();
    const HTREEITEM four = navigation.FindEntryByTag(u"four")->item;
    User::ClickTreeItem(Tree(), four);
    User::RightClick(Tree(), tree.GetItemRect(navigation.FindItemByViewId(5)).Offset(4, 4).TopLeft());
    User::RightClick(Tree(), POINT{50, 300});
    // Folding hides the selected entry 5, but its view stays visible and no activation of the
    // group is reported.
    navigation.CollapseAll();
    EXPECT_FALSE(navigation.SelectView(99));
    EXPECT_TRUE(IsWindowVisible(ViewWindow(5)));

    // An entry that still has children is refused; once they are deleted, the same call succeeds.
    EXPECT_FALSE(navigation.DeleteEntry(tree.GetRootItem()));
    navigation.DeleteChildren(tree.GetRootItem());
    EXPECT_FALSE(navigation.GetEntry(four));
    EXPECT_TRUE(navigation.DeleteEntry(tree.GetRootItem()));
    EXPECT_EQ(Events(), (Lines{"activated 4", "activated 5"}));
}

} // namespace
