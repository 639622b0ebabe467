// The control frame and a generic view on the DTM's real module.
#include "platform/windows/controls/ComboBox.h"
#include "tests/support/HostedDtm.h"
#include "tests/support/ui/HostedControl.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/ui/framework/activex/SampleUserInterface.h"

namespace {

struct WithTheDtm : HostedDtm {
    // Declared before ui, so it is destroyed after ui and its window outlives the control shown in
    // it.
    TestDesktop desktop;
    HostedControl<SampleEditModel> ui;
};

TEST_F(WithTheDtm, AGenericViewEditsTheConfigurationAndTheStatusBarFollowsTheConnection) {
    Start();
    ui.Show(desktop.Window(), GetClientRect(desktop.Window()));
    // The number 1 ties the navigation entry to the generic view and is what FindView gets below.
    // The combo box lists no choices here, so the ones counted later have to come from elsewhere
    // than the layout.
    ui.Model().layout =
        u"<UILayoutDescription>"
        u"<NavigationArea><Entry label='General' assignedApplicationViewId='1'/></NavigationArea>"
        u"<ApplicationArea><GenericView viewId='1' layoutManager='SingleColumnLayout'>"
        u"<FdtPackedAsciiControl tag='2'/><FdtComboBoxControl tag='12'/>"
        u"</GenericView></ApplicationArea></UILayoutDescription>";
    ASSERT_TRUE(ui.Init(frame.Dtm().Get(), u"7", Host::FunctionCallDocument(2)));
    EXPECT_TRUE(ui.Controller().IsEditable());
    const HWND view = ui.Controller().FindView(1)->GetHwnd();
    EXPECT_GT(CComboBox(User::Children(view, WindowClass::ComboBox).at(0)).GetCount(), 1);

    User::Replace(User::Children(view, WindowClass::Edit).at(0), u"PT-7");
    // Tab takes the focus out of the edit field; the offline view is looked at only after this and
    // Settle.
    User::Press(VK_TAB);
    Settle();
    EXPECT_THAT(Shown(OfflineView, Transmitter::ParameterId{2}), testing::StartsWith("PT-7"));
    EXPECT_EQ(ui.Controller().GetNavigationArea()->GetMaxRootState(), ViewState::Modified);

    const CStatusBarCtrl status(ui.Area(WindowClass::StatusBar));
    // The same pane is read before and after Connect, so the two texts differ through the
    // connection alone.
    EXPECT_EQ(status.GetText(0), u"Disconnected");
    ASSERT_TRUE(frame.Connect());
    Settle();
    EXPECT_EQ(status.GetText(0), u"Connected");
    EXPECT_TRUE(ui.Close());
}

} // namespace
