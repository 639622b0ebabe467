#include "ui/online/OnlineMethodProxy.h"

#include "tests/support/ui/RecordingUIController.h"
#include "tests/support/ui/ScriptedDtm.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "tests/ui/framework/FrameParts.h"
#include "ui/framework/MethodProxy.h"
#include "ui/framework/activex/FrameAreas.h"
#include "ui/framework/descriptors/ParameterDescriptionFactory.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/events/ViewActivatedEvent.h"
#include "ui/pages/ViewId.h"

#include <gmock/gmock.h>

namespace {
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace MethodNotification;

constexpr auto Page =
    u"<MethodPage clicked=''><GenericView viewId='1'/><Value tag='7' value=''/></MethodPage>";

struct ControllerWithToolbar : RecordingUIController {
    IToolbarArea* toolbar = nullptr;
    IToolbarArea* GetToolbarArea() const override { return toolbar; }
};

struct OnlineMethodProxy : testing::Test {
    OnlineMethodProxy() {
        actions.Create(desktop.Window());
        navigation.Create(desktop.Window());
        controller.actionArea = &actions;
        controller.navigationArea = &navigation;
        controller.toolbar = &toolbar;
    }

    bool Enter(const char16_t* tag) {
        CTextDataSetEvent entry({METHOD_VIEW_ID, 1, tag}, u"12", Input::Valid);
        return proxy.OnUIEvent(entry);
    }
    std::vector<std::u16string> ButtonsOfNewPage() {
        CViewActivatedEvent activated(METHOD_VIEW_ID);
        EXPECT_TRUE(proxy.OnUIEvent(activated));
        return User::VisibleTexts(actions.Handle());
    }

    TestDesktop desktop;
    Journal journal;
    CActionArea actions;
    CNavigationArea navigation;
    CToolbarArea toolbar;
    ControllerWithToolbar controller;
    const ComPtr<ScriptedDtm> dtm = MakeObject<ScriptedDtm>();
    const ComPtr<IParameterAccess> access = dtm->Unknown().As<IParameterAccess>();
    CParameterDescriptionFactory descriptors{access};
    COnlineMethodProxy proxy{controller, {OnlineView, access, descriptors, *controller.GetTextProvider()}};
};

TEST_F(OnlineMethodProxy, CarriesAWizardFromItsFirstPageToItsEnd) {
    proxy.OnUpdateUI(ShowPage, Page);
    proxy.OnUpdateUI(Ended, {});
    EXPECT_THAT(controller.TakeCalls(), IsEmpty()) << "No method runs";

    proxy.BeginMethod(View::ZeroTrim);
    proxy.OnUpdateUI(ShowPage, Page);
    EXPECT_EQ(controller.GetActiveViewId(), METHOD_VIEW_ID);
    EXPECT_THAT(ButtonsOfNewPage(), ElementsAre(u"Cancel", u"Next >"));

    EXPECT_TRUE(Enter(u"7"));
    EXPECT_FALSE(Enter(u"8")) << "The page has no such value";
    CActionEvent next(COnlineMethodProxy::NextAction);
    EXPECT_TRUE(proxy.OnUIEvent(next));
    EXPECT_THAT(dtm->TakeCalls(),
                ElementsAre("write 2 7 12", "write 2 8 12",
                            AllOf(HasSubstr("clicked=\"Next &gt;\""), HasSubstr("value=\"12\""))));

    proxy.OnUpdateUI(LastStep, {});
    EXPECT_THAT(ButtonsOfNewPage(), ElementsAre(u"OK"));
    proxy.OnUpdateUI(Ended, {});
    EXPECT_FALSE(proxy.IsMethodRunning());
    EXPECT_EQ(controller.GetActiveViewId(), View::ZeroTrim);
}

TEST_F(OnlineMethodProxy, ALoopTestStaysLockedUntilItEndsWithOk) {
    controller.RegisterView(View::LoopTest,
                            std::make_unique<JournalView>(View::LoopTest, desktop.Window(), journal));
    navigation.Enable(false);
    using enum COnlineMethodProxy::Result;
    for (const auto& [result, told] : {std::pair{Plain, "12 notify 997"}, {Ok, "12 notify 998"}}) {
        proxy.BeginMethod(View::LoopTest, result);
        proxy.OnUpdateUI(Ended, {});
        EXPECT_THAT(journal, Contains(told));
        EXPECT_EQ(proxy.IsRefreshAllowed(), result == Ok);
        EXPECT_EQ(IsWindowEnabled(navigation.Handle()), result == Ok);
    }
}

} // namespace
