/*
 * Tests the controller with real windows in a splitter, journal views in place of pages and an
 * edit model that records events. The controller owns the registered views, shows the active one
 * in the right pane and passes notifications to the action area, the views and the model. Much of
 * this concerns re-entry: callbacks remove views, shut the controller down or throw while it is
 * still in a call. The shared journal shows the order of notifications and deletions, and deletion
 * may come later than removal.
 */
#include "ui/framework/UIController.h"

#include "platform/fdt/NotificationKind.h"
#include "platform/windows/WindowHandler.h"
#include "platform/windows/controls/Splitter.h"
#include "tests/support/ui/RecordingEditModel.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "tests/ui/framework/FrameParts.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

struct UIController : testing::Test {
    TestDesktop desktop;
    HWND splitter =
        CreateWindowEx(desktop.Window(), {.windowClass = WindowClass::Splitter, .rect = {0, 0, 600, 400}});
    Journal journal;
    JournalActionArea actions{journal};
    RecordingEditModel model;
    // Declared last and so destroyed first, while the journal and the model that its views and
    // events write to still exist.
    CUIController controller;

    UIController() {
        controller.SetSplitter(splitter);
        controller.SetEditModel(&model);
    }

    // The controller takes ownership. The reference is good only until the view is removed and
    // deleted.
    JournalView& AddView(int32_t id) {
        EXPECT_TRUE(controller.RegisterView(id, std::make_unique<JournalView>(id, splitter, journal)));
        return static_cast<JournalView&>(*controller.FindView(id));
    }
    // Empties the journal in place, since the views and the action area keep references to this
    // very object.
    Journal TakeJournal() { return std::exchange(journal, {}); }
    HWND ShownWindow() const { return CSplitterWindow(splitter).GetSplitterPane(SPLIT_PANE_RIGHT); }
};

TEST_F(UIController, ShowsOneViewAtATime) {
    const HWND first = AddView(1).GetHwnd();
    const HWND second = AddView(2).GetHwnd();
    EXPECT_EQ(controller.GetActiveViewId(), NO_VIEW);

    controller.ActivateView(1);
    controller.ActivateView(2);
    // Activating the active view again is no empty step: it is deactivated and activated once
    // more, and the model is told again.
    controller.ActivateView(2);

    EXPECT_THAT(TakeJournal(),
                ElementsAre("1 activate", "1 deactivate", "2 activate", "2 deactivate", "2 activate"));
    EXPECT_THAT(model.events.TakeEvents(), ElementsAre("activated 1", "activated 2", "activated 2"));
    EXPECT_EQ(ShownWindow(), second);
    EXPECT_TRUE(IsWindowVisible(second));
    EXPECT_FALSE(IsWindowVisible(first));
}

TEST_F(UIController, AsksTheEditModelForAViewThatItLacks) {
    const HWND first = AddView(1).GetHwnd();
    controller.ActivateView(1);
    model.events.TakeEvents();

    // Nobody supplies view 5 yet, so the request fails and view 1 stays active and visible.
    controller.ActivateView(5);
    EXPECT_EQ(controller.GetActiveViewId(), 1);
    EXPECT_TRUE(IsWindowVisible(first));

    model.events.onEvent = [&](CUIEventBase& event) {
        // The request for a view does not count as being inside an event, whereas "activated"
        // does. The handler can thus register the missing view during the request, and the same
        // call then activates it.
        EXPECT_EQ(controller.IsInEvent(), event.GetEventType() != EventType::ViewRequest);
        if (event.GetEventType() == EventType::ViewRequest)
            AddView(5);
        return true;
    };
    controller.ActivateView(5);
    // The first request is from the failed attempt above, because the events were not taken in
    // between.
    EXPECT_THAT(model.events.TakeEvents(), ElementsAre("request 5", "request 5", "activated 5"));
}

TEST_F(UIController, ARefusedViewStaysWithItsMaker) {
    const auto& first = AddView(1);
    std::unique_ptr<IApplicationView> second = std::make_unique<JournalView>(2, splitter, journal);
    // A duplicate id is refused without moving from the pointer. The caller still owns the second
    // view, which the empty journal and the DestroyView below rely on.
    EXPECT_FALSE(controller.RegisterView(1, std::move(second)));
    EXPECT_EQ(controller.FindView(1), &first);
    EXPECT_THAT(journal, IsEmpty());

    controller.DestroyView(std::move(second));
    controller.RemoveAllViews();
    // Plain "deleted" for both shows that their windows were destroyed before the objects.
    EXPECT_THAT(journal, ElementsAre("2 deleted", "1 deleted"));
}

TEST_F(UIController, NotifiesTheActiveViewOrAllAndAFailingOneSilencesNoOther) {
    controller.SetActionArea(&actions);
    // Added in descending order on purpose of the last expectation: views are notified by
    // ascending id. View 1 throws first, and views 2 and 3 must still get their turn.
    AddView(3);
    AddView(2);
    AddView(1).onCall = [] { throw std::runtime_error("a broken page"); };
    controller.ActivateView(2);
    TakeJournal();

    controller.OnNotify(UpdatersRan, u"7");
    // Only the active view hears of it by default, and the action area comes before it.
    EXPECT_THAT(TakeJournal(), ElementsAre("actions 120", "2 notify 120"));
    EXPECT_THAT(model.TakeCalls(), ElementsAre("update 120 7"));

    controller.SetNotifyAllViews(true);
    controller.OnNotify(UpdatersRan, u"7");
    EXPECT_THAT(TakeJournal(), ElementsAre("actions 120", "1 notify 120", "2 notify 120", "3 notify 120"));
}

TEST_F(UIController, TakesFromTheDtmInformationOnlyWhatItCarries) {
    AddView(1);
    // A missing attribute leaves the old value alone: the private dialog stays enabled through the
    // next two calls. All three together cause a single refresh, as the level does not change
    // again.
    controller.OnNotify(DTMInfoChanged, u"<DTMInfo isPrivateDialogEnabled='1' userLevel='observer'/>");
    controller.OnNotify(DTMInfoChanged, u"<DTMInfo userLevel='observer'/>");
    controller.OnNotify(DTMInfoChanged, u"<DTMInfo/>");
    EXPECT_TRUE(controller.IsPrivateDialogEnabled());
    EXPECT_EQ(controller.GetUserLevel(), u"observer");
    EXPECT_THAT(TakeJournal(), ElementsAre("1 refresh"));

    controller.OnNotify(DTMInfoChanged, u"<DTMInfo isPrivateDialogEnabled='0'/>");
    EXPECT_FALSE(controller.IsPrivateDialogEnabled());

    model.TakeCalls();
    // The text is parsed before anything is passed on, so the model hears nothing of a broken
    // notification.
    EXPECT_THROW(controller.OnNotify(DTMInfoChanged, u"no XML"), _com_error);
    EXPECT_THAT(model.TakeCalls(), IsEmpty());
}

TEST_F(UIController, AViewThatIsRemovedInsideItsOwnEventOutlivesTheCall) {
    const HWND window = AddView(1).GetHwnd();
    model.events.onEvent = [&](CUIEventBase&) {
        // The window and the registration go at once, but the object is kept because its own event
        // is still running. The notification inside the event neither reaches it nor deletes it.
        controller.RemoveView(1);
        controller.OnNotify(UpdatersRan, u"");
        return true;
    };
    CActionEvent click(1);
    controller.FireEvent(click);
    EXPECT_FALSE(IsWindow(window));
    EXPECT_FALSE(controller.FindView(1));
    EXPECT_THAT(journal, IsEmpty());

    // The first notification outside any event deletes the view that was set aside.
    controller.OnNotify(UpdatersRan, u"");
    EXPECT_THAT(journal, ElementsAre("1 deleted"));
}

TEST_F(UIController, TheControlCanCloseInTheMiddleOfANotification) {
    controller.SetNotifyAllViews(true);
    // Shutdown runs in the middle of the loop over the views. View 2 must not be notified any
    // more, and neither view is deleted before OnNotify returns.
    AddView(1).onCall = [&] { controller.Shutdown(); };
    AddView(2);
    controller.OnNotify(UpdatersRan, u"");
    EXPECT_THAT(journal, ElementsAre("1 notify 120"));
}

TEST_F(UIController, ShutdownDestroysEveryViewWhateverTheyThrow) {
    AddView(2);
    auto& active = AddView(1);
    controller.ActivateView(1);
    // The exception comes from the deactivation during Shutdown and must stop neither the deletion
    // of this view nor that of the next.
    active.onCall = [] { throw _com_error(E_FAIL); };
    TakeJournal();

    controller.Shutdown();
    EXPECT_THAT(journal, ElementsAre("1 deactivate", "1 deleted", "2 deleted"));

    // After Shutdown the controller can still be called: events are not handled, IsEditable
    // answers true, and the hiding calls have to cope without their areas.
    CActionEvent click(1);
    EXPECT_FALSE(controller.FireEvent(click));
    EXPECT_TRUE(controller.IsEditable());
    controller.HideActionArea(true);
    controller.HideToolbar(true);
    controller.ViewStateChanged(1);
}

TEST_F(UIController, AnExceptionOfAHandlerReachesTheRaiserAndEndsTheEvent) {
    model.events.onEvent = [](CUIEventBase&) -> bool { throw _com_error(E_FAIL); };
    CActionEvent click(1);
    // The exception passes through to the caller, but the event state is reset on the way;
    // otherwise later calls would believe that they run inside an event.
    EXPECT_THROW(controller.FireEvent(click), _com_error);
    EXPECT_FALSE(controller.IsInEvent());
}

TEST_F(UIController, HidingTheActionAreaAsksForALayoutLater) {
    struct Control : CWindowHandler {
        int layouts = 0;
        bool ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) override {
            layouts += message == WM_SIZE;
            return false;
        }
    } control;
    actions.window = CreateWindowEx(desktop.Window(), {});
    controller.SetActionArea(&actions);
    // Dispatches what creating the window has queued before the counting starts, so that only the
    // layout asked for below is counted.
    User::Settle();
    control.SubclassWindow(desktop.Window());

    controller.HideActionArea(true);
    EXPECT_FALSE(actions.IsVisible());
    EXPECT_FALSE(IsWindowVisible(actions.window));
    // The area is hidden at once, but the WM_SIZE that triggers the layout is only queued. It
    // arrives when the messages are dispatched.
    EXPECT_EQ(control.layouts, 0);
    User::Settle();
    EXPECT_EQ(control.layouts, 1);
}

TEST_F(UIController, OnlyWithAnEditModelIsTheNavigationHidden) {
    controller.HideNavigation(true);
    EXPECT_TRUE(controller.IsNavigationHidden());
    // Shows the navigation again first, so that the last check cannot succeed or fail because of
    // the earlier call.
    controller.HideNavigation(false);
    controller.SetEditModel(nullptr);
    controller.HideNavigation(true);
    EXPECT_FALSE(controller.IsNavigationHidden());
}
} // namespace
