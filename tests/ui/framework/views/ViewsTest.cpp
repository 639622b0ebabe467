#include "platform/windows/controls/TabControl.h"
#include "tests/ui/framework/FrameFixture.h"
#include "ui/framework/controls/fields/FdtTextControl.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/views/GenericApplicationView.h"
#include "ui/framework/views/GenericTabbedApplicationView.h"

namespace {

struct Views : InitializedFrame {
    std::unique_ptr<CGenericApplicationView> NewView(int32_t viewId, HWND parent) const {
        auto view = std::make_unique<CGenericApplicationView>();
        view->Create(parent);
        view->SetViewId(viewId);
        view->SetUIController(&controller);
        return view;
    }
    CGenericApplicationView& AddView(int32_t viewId) const {
        auto view = NewView(viewId, controller.GetViewParentWindow());
        auto& added = *view;
        controller.RegisterView(viewId, std::move(view));
        return added;
    }
    /// The edit.
    HWND AddField(CApplicationViewBase& view, int32_t controlId, std::u16string_view tag) const {
        auto field = std::make_unique<CFdtTextControl>(controlId, &view, &controller);
        field->CreateControl();
        field->SetTag(tag);
        field->SetPosition({10, 40 * controlId});
        const HWND edit = field->Handle();
        return view.AddControl(std::move(field)) ? edit : nullptr;
    }

    IUIController& controller = control.Controller();
};

TEST_F(Views, AViewListsAndUpdatesItsControlsByAscendingId) {
    auto& view = AddView(4);
    const HWND odd = AddField(view, 3, u"it's \"<");
    AddField(view, 1, u"12");
    const HWND last = AddField(view, 5, u"15");
    EXPECT_FALSE(AddField(view, 1, u"twice"));
    EXPECT_FALSE(view.AddControl(nullptr));
    EXPECT_EQ(view.FindControlByTag(u"15"), view.FindControlById(5));
    EXPECT_THAT(
        ToUtf8(view.GetListOfControls()),
        testing::StartsWith(R"(<ListOfControls id="4"><Control tag="12"/><Control tag="it's &quot;&lt;"/>)"
                            R"(<Control tag="15"/></ListOfControls>)"));

    // The first control cannot read its data.
    view.UpdateFromXml(
        u"<Data><ControlData tag='12' enabled='perhaps'/>"
        u"<ControlData tag='15' value='first' modified='1'/><ControlData tag='15' value='second'/>"
        u"<ControlData tag='it&apos;s \"&lt;' value='odd'/></Data>");
    view.UpdateFromXml(u"<ControlData tag='15' value='cut off'");
    EXPECT_EQ(GetWindowText(odd), u"odd");
    EXPECT_EQ(GetWindowText(last), u"first");
    EXPECT_EQ(view.GetViewState(), ViewState::Modified);

    // Among controls "not available" ranks higher, though among views it does not.
    view.UpdateFromXml(u"<ControlData tag='12' available='0'/>");
    view.UpdateViewState();
    EXPECT_EQ(view.GetViewState(), ViewState::NotAvailable);
    EXPECT_EQ(control.Model().TakeCalls(), (Lines{"state 4", "state 4"}));
}

TEST_F(Views, F1AsksForHelpOnce) {
    Parse(u"<Entry assignedApplicationViewId='3'/>",
          u"<GenericView viewId='3' helpContextId='77'><FdtTextControl/></GenericView>");
    User::Click(User::Children(ViewWindow(3), WindowClass::Edit).at(0));
    User::Press(VK_F1);
    EXPECT_EQ(control.Model().TakeCalls(), Lines{"help 3 77"});
}

TEST_F(Views, OnlyTheActiveViewHasToolTipsAndNoneAfterItsEnd) {
    auto& view = AddView(3);
    const HWND edit = AddField(view, 1, u"12");
    view.SetToolTip(edit, u"First");
    view.SetToolTip(edit, u"Second");
    view.SetToolTip(view.GetHwnd(), u"The view itself");
    controller.ActivateView(3);
    EXPECT_EQ(User::ToolTipAt(edit), u"Second");
    EXPECT_EQ(User::ToolTipAt(view.GetHwnd(), POINT{5, 300}), u"");
    view.Deactivate();
    EXPECT_EQ(User::ToolTipAt(edit), u"");
    view.Activate();
    view.RemoveToolTip(edit);
    EXPECT_EQ(User::ToolTipAt(edit), u"");

    // The window outlives this view, so a registration that was left behind would be asked for the tip.
    auto going = NewView(4, controller.GetViewParentWindow());
    const HWND window = going->Handle();
    going->Activate();
    going->UnsubclassWindow();
    going.reset();
    ShowWindow(view.GetHwnd(), SW_HIDE);
    MoveWindow(window, RectInParent(view.GetHwnd()));
    ShowWindow(window, SW_SHOW);
    EXPECT_EQ(
        User::ToolTipAt(CreateWindowEx(window, {.windowClass = WindowClass::Edit, .rect = {9, 9, 99, 39}})),
        u"");
}

TEST_F(Views, TheRegistryChoosesTheStyleOfToolTips) {
    constexpr auto key = u"SOFTWARE\\Microsoft\\Internet Explorer";
    int32_t viewId = 0;
    for (const std::u16string& version :
         {std::u16string(u"6.0"), std::u16string(u"4"), std::u16string(u"new"), std::u16string(256, u'9')}) {
        RegUpdate(HKEY_LOCAL_MACHINE, {}, std::vector<RegistryValue>{{key, u"Version", version}});
        EXPECT_EQ(CGlobalUtilities::ReadRegistryString(HKEY_LOCAL_MACHINE, key, u"Version"),
                  version.size() > 255 ? u"" : version);
        auto& view = AddView(++viewId);
        const HWND edit = AddField(view, 1, u"12");
        view.SetToolTip(edit, u"Tip");
        controller.ActivateView(viewId);
        EXPECT_EQ(User::ToolTipAt(edit), u"Tip");
        EXPECT_EQ(User::IsBalloonAt(edit), version == u"6.0");
    }
}

TEST_F(Views, ATabbedViewShowsAndServesOnePageAtATime) {
    auto owned = std::make_unique<CGenericTabbedApplicationView>();
    auto& tabbed = *owned;
    tabbed.Create(controller.GetViewParentWindow());
    tabbed.SetUIController(&controller);
    controller.RegisterView(9, std::move(owned));
    EXPECT_EQ(tabbed.GetListOfControls(), u"<ListOfControls/>");

    std::vector<IApplicationView*> pages;
    std::vector<HWND> edits;
    for (const int32_t viewId : {91, 92}) {
        auto page = NewView(viewId, tabbed.GetHwnd());
        pages.push_back(page.get());
        edits.push_back(AddField(*page, 1, u"12"));
        EXPECT_TRUE(tabbed.AddPage(u"Page", std::move(page)));
    }
    controller.ActivateView(9);
    EXPECT_EQ(Events(), (Lines{"activated 91", "activated 9"}));
    EXPECT_FALSE(IsWindowVisible(edits[1]));

    const HWND tabs = User::Children(tabbed.GetHwnd(), WindowClass::TabControl).at(0);
    const RECT secondTab = CTabCtrl(tabs).GetItemRect(1);
    User::Replace(edits[0], u"typed");
    User::Click(tabs, secondTab.Offset(8, 8).TopLeft());
    EXPECT_EQ(Events(), (Lines{"text 12=typed", "activated 92"}));
    EXPECT_FALSE(pages[0]->IsActive());
    EXPECT_EQ(User::WindowAt(edits[1]), edits[1]);
    tabbed.UpdateFromXml(u"<ControlData tag='12' value='sent'/>");
    EXPECT_EQ(GetWindowText(edits[0]) + GetWindowText(edits[1]), u"typedsent");

    const RECT client = GetClientRect(tabs);
    const LONG rows = secondTab.Height() + 5;
    EXPECT_EQ(RectInParent(pages[1]->GetHwnd()), (RECT{3, rows, client.right - 3, client.bottom - 3}));
    ModifyStyle(tabs, 0, TCS_BOTTOM);
    control.Move(MakeRect(0, 0, 800, 590));
    EXPECT_EQ(RectInParent(pages[1]->GetHwnd()), (RECT{3, 3, client.right - 3, client.bottom - 10 - rows}));

    tabbed.Deactivate();
    EXPECT_FALSE(pages[1]->IsActive());
    EXPECT_EQ(Events(), Lines{});
}

} // namespace
