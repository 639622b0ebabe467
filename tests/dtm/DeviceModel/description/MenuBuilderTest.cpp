/*
 * Builds menus through the menu builder and checks the layout XML that the service makes of them:
 * the navigation tree, the controls of a view and the view data. AddMenu opens a menu,
 * BeginSubMenu and EndSubMenu nest items in it, and entries go to the item that is open at the
 * time. Items get ids from 50001 on in the order of BeginSubMenu, and the tests ask for views by
 * these ids. User rights decide which items appear. Further tests cover the access masks, an
 * updater that changes a menu when a value changes, and the writer of the layout XML.
 */
#include "dtm/DeviceModel/description/branding/BrandingManager.h"
#include "dtm/DeviceModel/description/layout/LayoutDescriptionWriter.h"
#include "dtm/DeviceModel/description/menus/AccessMask.h"
#include "dtm/DeviceModel/description/menus/MenuUpdater.h"
#include "tests/dtm/DeviceModel/description/DescriptionFixture.h"

namespace {
// The answer when there is nothing to show. Some tests compare it character by character, so the
// tab counts.
constexpr std::u16string_view DefaultLayout =
    u"<UILayoutDescription><NavigationArea/><ApplicationArea enableIconTooltip='1'>\t"
    u"<GenericView viewId='0' layoutManager='SingleColumnLayout'/></ApplicationArea></UILayoutDescription>";

struct MenuBuilderTest : DescriptionFixture {
    /// Setup (50001) with Trim (50002, planning engineers) and its Expert (50003); Secret (50004, hidden);
    /// Factory (50005, OEM service).
    void AddTree() {
        menus.AddMenu(u"Gui", NavigationTree::Hidden);
        // Braces mark a key to be translated, so this reads "##setup", while "Trim" stays as it
        // is. The empty name is replaced by one made of the id, such as "MenuItem50001".
        menus.BeginSubMenu(u"{setup}", u"");
        // A temporary string that is gone after this statement. The item can be found by it later,
        // so the builder has to keep its own copy.
        menus.BeginSubMenu(u"Trim", std::u16string(u"a key that is no constant"));
        menus.AddAccessMask(Access::PlanningEngineer);
        menus.BeginSubMenu(u"Expert", u"");
        // Closes Expert, Trim and Setup, so that Secret and Factory become siblings of Setup.
        for (int level = 0; level < 3; ++level)
            menus.EndSubMenu();
        menus.BeginSubMenu(u"Secret", u"", Visibility::Hidden);
        menus.EndSubMenu();
        menus.BeginSubMenu(u"Factory", u"");
        menus.AddAccessMask(Access::OemService);
        menus.EndSubMenu();
    }
    std::string Navigation(const UserRights& user) {
        return Values(service.GetLayoutDescription(user, u"Gui", OfflineDataSet), u"//Entry/@label");
    }
    std::u16string View(int32_t viewId, const UserRights& user = {}) {
        return service.GetLayoutDescriptionEx(user, u"Gui", OfflineDataSet, viewId);
    }
};
} // namespace

TEST(AccessMask, LevelsIncludeThoseBelowThem) {
    // The levels are the bits 1, 2, 4 and 8, and each includes the lower ones: planning engineer
    // gives 15. OEM service adds 16 and administrator 32, so an administrator at the lowest level
    // gets 32 + 1 = 33. An unknown level gives no rights.
    EXPECT_EQ(GetUserAccessMask({.administrator = true}), 33U);
    EXPECT_EQ(GetUserAccessMask({.level = UserLevel::Operator}), 3U);
    EXPECT_EQ(GetUserAccessMask({.level = UserLevel::PlanningEngineer, .oemService = true}), 31U);
    EXPECT_EQ(GetUserAccessMask({.level = UserLevel{4}}), 0U);
    // 4 is a level and gives 4 + 2 + 1 = 7, while 16 and 32 stand alone. A value with two bits,
    // such as 6, or with an unknown bit gives 0.
    const std::pair<uint32_t, uint32_t> roles[] = {{4, 7}, {16, 16}, {32, 32}, {0, 0}, {6, 0}, {64, 0}};
    for (const auto& [role, mask] : roles)
        EXPECT_EQ(GetLevelAccessMask(role), mask) << role;
}

TEST_F(MenuBuilderTest, TheNavigationShowsWhatTheUserMaySee) {
    AddTree();
    EXPECT_EQ(
        ToUtf8(service.GetLayoutDescription({.level = UserLevel::PlanningEngineer}, u"Gui", OnlineDataSet)),
        Written(u"<UILayoutDescription progId='Gui'><NavigationArea hide='1'>"
                u"<Entry label='##setup' assignedApplicationViewId='50001' tag='RootItem'>"
                u"<Entry label='Trim' assignedApplicationViewId='50002'>"
                u"<Entry label='Expert' assignedApplicationViewId='50003'/></Entry></Entry></NavigationArea>"
                u"<ApplicationArea enableIconTooltip='1'><GenericView viewId='0' "
                u"layoutManager='SingleColumnLayout'/></ApplicationArea></UILayoutDescription>"));
    // Administrator rights do not replace the level: Maintenance is below what Trim asks for, and
    // Expert disappears together with its parent.
    EXPECT_EQ(Navigation({.level = UserLevel::Maintenance, .administrator = true}), "##setup");
    EXPECT_EQ(Navigation({.oemService = true}), "##setup Factory");
    // Menu names are case-sensitive, and an unknown one gives the default layout, whereas an
    // unknown data set id throws.
    EXPECT_EQ(ToUtf8(service.GetLayoutDescription({}, u"GUI", OnlineDataSet)), Written(DefaultLayout));
    EXPECT_THROW(service.GetLayoutDescription({}, u"Gui", 3), std::invalid_argument);
}

TEST_F(MenuBuilderTest, ItemsAreFoundByTheirMaskWhetherHiddenOrNot) {
    AddTree();
    menus.AddMenu(u"Other", NavigationTree::Shown);
    menus.BeginSubMenu(u"Next", u"next");
    menus.EndSubMenu();
    const auto find = [&](uint32_t role, std::u16string_view menu, std::u16string_view name) {
        const CMenuItemBase* item = menus.FindMenuItem(role, menu, name);
        return item ? item->GetId() : 0;
    };
    EXPECT_EQ(find(Access::PlanningEngineer, u"Gui", u"a key that is no constant"), 50002);
    EXPECT_EQ(find(Access::Maintenance, u"Gui", u"a key that is no constant"), 0);
    // An item does not inherit the mask of its parent: Expert is found as Observer although it
    // lies below Trim.
    EXPECT_EQ(find(Access::Observer, u"Gui", u"MenuItem50003"), 50003) << "it has the root's mask";
    // Ids go on counting across menus, so the first item of the second menu is 50006. It is found
    // under its own menu and not under "Gui".
    EXPECT_EQ(find(Access::Observer, u"Other", u"next"), 50006);
    EXPECT_EQ(find(Access::Observer, u"Gui", u"next"), 0);
    EXPECT_EQ(find(Access::Observer, u"Gui", u"unknown"), 0);

    // Hidden keeps an item out of the navigation, but its view can still be asked for. Items that
    // the user may not see, or that belong to another menu, give the default layout.
    EXPECT_EQ(Values(View(50004), u"//FdtCaptionControl/@label"), "Secret");
    EXPECT_EQ(View(50002), DefaultLayout);
    EXPECT_EQ(View(50006), DefaultLayout);
}

TEST_F(MenuBuilderTest, CallsOutOfOrderAreIgnored) {
    // Without a menu these calls have no effect. "Early" does not even use up an id, since
    // "Closed" gets 50001 below.
    menus.AddParameter(Limit);
    menus.BeginSubMenu(u"Early", u"");
    menus.AddAccessMask(Access::Observer);
    EXPECT_EQ(menus.EndSubMenu(), nullptr);
    menus.AddMenu(u"Gui", NavigationTree::Shown);
    // With no submenu open, the root is returned and stays open, so an extra call does no harm.
    EXPECT_EQ(menus.EndSubMenu()->GetId(), CMenuBuilder::RootId);
    menus.BeginSubMenu(u"Closed", u"");
    menus.EndSubMenu();
    menus.BeginSubMenu(u"Never closed", u"");
    // An item joins its parent when it is closed, so the one still open is missing.
    EXPECT_EQ(Navigation({}), "Closed");
    EXPECT_EQ(Values(View(50001), u"//FdtCaptionControl/@label"), "Closed");
}

TEST_F(MenuBuilderTest, AViewHasAControlForEachEntryThatCanBeShown) {
    Offline<CNumericParameter>(Limit).SetEditFormat(u"%.2f");
    menus.AddMenu(u"Gui", NavigationTree::Hidden);
    menus.BeginSubMenu(u"{page}", u"");
    menus.AddParameter(Limit, Visibility::Visible, Editable::No);
    // Limits is an array and Missing does not exist, so neither gets a control. Hidden Count
    // further down gets none either.
    for (const int32_t id : {Unit, Tag, Note, Day, Limits, Missing})
        menus.AddParameter(id);
    menus.AddParameter(Alarms, Visibility::Visible, Editable::No);
    menus.AddParameter(Count, Visibility::Hidden);
    // Index 1 leads to Count, hence the control with tag 3. The next call takes its index from the
    // value of Count, which is 0, and so leads to Limit with tag 2. Index 5 has no element and
    // gives nothing.
    menus.AddIndexedArrayElement(Limits, {{{.value = 1}}}, Visibility::Visible, Editable::No);
    menus.AddIndexedArrayElement(Limits, {{{.value = Count, .isParameter = true}}});
    menus.AddIndexedArrayElement(Limits, {{{.value = 5}}});
    // Just the first gets a button: the second method is not available, and the third is a name
    // without a method.
    for (const auto* method : {u"zero_trim", u"self_test", u"not_stored"})
        menus.AddButton(method);
    menus.AddCaption(u"More");
    menus.AddStaticText(u"{hint}");
    menus.AddImage(u"a.svg");
    menus.EndSubMenu();

    EXPECT_EQ(
        ToUtf8(View(50001)),
        Written(u"<UILayoutDescription progId='Gui'><NavigationArea hide='0'/>"
                u"<ApplicationArea enableIconTooltip='1'><GenericView viewId='0' "
                u"layoutManager='SingleColumnLayout'/><GenericView viewId='50001' "
                u"layoutManager='SingleColumnLayout'><FdtCaptionControl label='##page'/>"
                u"<FdtNumericControl tag='2' enabled='0' editFormat='%.2f'/><FdtComboBoxControl tag='1'/>"
                u"<FdtPackedAsciiControl tag='5'/><FdtTextControl tag='6'/><FdtDatePickerControl tag='7'/>"
                u"<FdtBitEnumeratedControl tag='4'><BitEnumeratorList>"
                u"<BitEnumerator label='##cold' value='1' tooltip='##cold_help' status='ok'/>"
                u"<BitEnumerator label='##hot' value='4' tooltip='' status='ok'/>"
                u"<BitEnumerator label='##broken' value='256' tooltip='' status='ok'/>"
                u"</BitEnumeratorList></FdtBitEnumeratedControl>"
                u"<FdtNumericControl tag='3' enabled='0'/><FdtNumericControl tag='2' editFormat='%.2f'/>"
                u"<FdtButtonControl tag='zero_trim'/><FdtCaptionControl label='More'/>"
                u"<FdtStaticTextControl label='##hint'/><FdtImageControl imagePath='a.svg'/>"
                u"</GenericView></ApplicationArea></UILayoutDescription>"));

    // The lamp style changes the control type of Alarms. Hiding Limit removes both of its
    // controls, the direct one and the one reached through the array. It is hidden in the offline
    // set alone, so the online view data still lists it.
    Offline<CBitEnumParameter>(Alarms).SetDisplayStyle(BitEnumStyle::Lamps);
    Offline(Limit).SetVisible(false);
    EXPECT_EQ(Values(View(50001), u"//FdtLEDControl/@tag | //FdtNumericControl/@tag"), "4 3");
    EXPECT_EQ(Values(service.GetViewDataEx({}, u"Gui", OnlineDataSet, 50001), u"/ViewData/ControlData/@tag"),
              "2 1 5 6 7 4 3 2 zero_trim");

    // No submenu is open and the name is not registered, so the view of the root stays the
    // default.
    menus.AddButton(u"unknown");
    EXPECT_EQ(View(CMenuBuilder::RootId), DefaultLayout);
}

TEST_F(MenuBuilderTest, AnItemWithoutEntriesShowsTheDevice) {
    AddTree();
    CBrandingManager branding(u".\\dtm\\");
    ASSERT_TRUE(branding.Initialize(u".\\XML\\DTMInfo.xml"));
    // Setup has submenus but no entries of its own, so its view is a caption and an image. The
    // trailing blank is the image path, empty until a branding manager is set.
    EXPECT_EQ(Values(View(50001), u"//@label | //@imagePath"), "##setup ");
    service.SetBrandingManager(&branding);
    EXPECT_THAT(Values(View(50001), u"//@imagePath"), testing::EndsWith("LargeDevicePicture.svg"));
}

TEST_F(MenuBuilderTest, AMenuUpdaterFollowsTypedAndReceivedValues) {
    // Shows or hides Factory depending on whether Count is zero. The item is found by its
    // generated name and used without a null check, so AddTree has to run before a value changes.
    struct ShowsFactory final : CMenuUpdater {
        using CMenuUpdater::CMenuUpdater;
        void AfterValueChanged() override {
            const bool shown = DataSet().GetPrimitiveParameter(Count).GetValueWrapper().GetUInt8() != 0;
            MenuBuilder()
                .FindMenuItem(Access::OemService, u"Gui", u"MenuItem50005")
                ->SetVisible(shown ? Visibility::Visible : Visibility::Hidden);
        }
    };
    AddTree();
    CPrimitiveParameter& count = *menus.GetPrimitiveParameter(OfflineDataSet, Count);
    count.AddUpdater(menus.CreateMenuUpdater(OfflineDataSet));
    count.AddUpdater(std::make_unique<ShowsFactory>(offline, menus));

    // Count is already 0, yet Factory disappears: the updater runs for a received value even if it
    // is the same as before. The typed value then brings Factory back.
    const uint8_t received = 0;
    offline.SetRawValue(Count, &received);
    EXPECT_EQ(Navigation({.oemService = true}), "##setup");
    service.SetEngineeringValue(OfflineDataSet, Count, u"1");
    EXPECT_EQ(Navigation({.oemService = true}), "##setup Factory");
}

TEST(LayoutDescriptionWriter, WritesIntoTheDescriptionThatTheDocumentHas) {
    CLayoutDescriptionWriter writer(Loaded(u"<MethodPage><UILayoutDescription/><Response/></MethodPage>"));
    // Controls go into the view added last, so adding one before there is a view throws.
    EXPECT_THROW(writer.AddCaptionControl(1, u"early"), _com_error);
    // Default settings leave no attribute: neither the fixed label size nor the missing help
    // context is written, in contrast to the second view.
    writer.AddGenericView(1, LayoutKind::SingleColumn, LabelSize::Fixed, writer.NoHelpContext);
    writer.AddGenericView(2, LayoutKind::Dummy, LabelSize::FitText, 40);
    writer.AddCaptionControl(7, u"a < b");
    EXPECT_EQ(ToUtf8(writer.GetXML()),
              Written(u"<MethodPage><UILayoutDescription><ApplicationArea>"
                      u"<GenericView layoutManager='SingleColumnLayout' viewId='1'/>"
                      u"<GenericView layoutManager='DummyLayout' autoSizeLables='1' helpContextId='40' "
                      u"viewId='2'><FdtCaptionControl controlId='7' label='a &lt; b'/></GenericView>"
                      u"</ApplicationArea></UILayoutDescription><Response/></MethodPage>"));
    // An empty document gets the description as its root element. In the one above, the existing
    // element is filled in place and its neighbour Response is kept.
    EXPECT_EQ(Written(CLayoutDescriptionWriter(IXMLDOMDocument2::Create()).GetXML()),
              "<UILayoutDescription/>");
}
