/*
 * Plays a DTM method through the proxy: notifications come in through OnUpdateUI, user entries
 * through OnUIEvent, and the answers go to the scripted DTM. A method begins with StartMethod,
 * which asks the DTM to execute it, or with BeginMethodDialog, and each way has its own pair of
 * notifications for page and end. While it runs, the proxy changes view, user level and visible
 * areas of the controller, and puts them back at the end. Both recorders are emptied between
 * steps, so each expectation covers one step only.
 */
#include "ui/framework/MethodProxy.h"

#include "platform/fdt/NotificationKind.h"
#include "tests/support/ui/RecordingUIController.h"
#include "tests/support/ui/ScriptedDtm.h"
#include "tests/ui/framework/FrameParts.h"

#include <gmock/gmock.h>

namespace {
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

// These two belong to a method begun with StartMethod. For BeginMethodDialog the page comes with
// MethodPageShown and the end with MethodEnded; the end of the other kind is ignored.
constexpr int32_t PAGE = 5000;
constexpr int32_t ENDED = 5001;
// The apostrophe in the first tag would break a lookup that puts the tag between apostrophes. The
// empty attributes are what the proxy fills in for the response.
constexpr auto DIALOG =
    u"<MethodPage clicked=''><GenericView viewId='1'><FdtButtonControl tag='next'/></GenericView>"
    u"<Value tag=\"it's\" value=''/><Value tag='unit' value=''/><Value tag='flags' value=''/>"
    u"</MethodPage>";

struct MethodProxy : testing::Test {
    Journal journal;
    JournalActionArea actions{journal};
    RecordingUIController controller;
    ComPtr<ScriptedDtm> dtm = MakeObject<ScriptedDtm>();
    CMethodProxy proxy;

    // View 4 and the level "maintenance" are the state that a finished method has to restore. The
    // calls made for this setup are dropped before the proxy is connected.
    MethodProxy() {
        controller.actionArea = &actions;
        controller.ActivateView(4);
        controller.SetUserLevel(u"maintenance");
        controller.TakeCalls();
        proxy.Initialize(&controller, dtm->Unknown());
        proxy.SetControlIdentifier(u"Prog.Id");
    }

    // Builds the event as if it came from a field of the method's view, and returns whether the
    // proxy took it.
    template <class Event, class... Arguments>
    bool Fire(const char16_t* tag, Arguments... arguments) {
        Event event({METHOD_VIEW_ID, 1, tag}, arguments...);
        return proxy.OnUIEvent(event);
    }
    bool Click(std::u16string_view tag) {
        CActionEvent click(-1);
        click.SetTag(tag);
        return proxy.OnUIEvent(click);
    }
};

TEST_F(MethodProxy, WithoutAMethodItDoesNothing) {
    // The DTM refuses the method, so the start leaves nothing active.
    dtm->methodAccepted = VARIANT_FALSE;
    proxy.StartMethod(u"trim");
    EXPECT_FALSE(proxy.IsMethodActive());

    // Method notifications are claimed even when idle, so they go no further; others are not. The
    // plus turns the enumerators into integers, as the list needs a single type.
    for (const int32_t kind : {PAGE, ENDED, +MethodPageShown, +MethodEnded})
        EXPECT_TRUE(proxy.OnUpdateUI(kind, DIALOG));
    EXPECT_FALSE(proxy.OnUpdateUI(UpdatersRan, u""));
    EXPECT_FALSE(Click(u"next"));
    EXPECT_THAT(controller.TakeCalls(), IsEmpty());
}

TEST_F(MethodProxy, AMethodLocksTheFrameAndItsEndPutsAllBack) {
    proxy.StartMethod(u"trim");
    // Ignored while the first one runs: the DTM sees a single execute.
    proxy.StartMethod(u"a second one");
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre("execute Prog.Id trim"));
    EXPECT_THAT(controller.TakeCalls(), ElementsAre("hide navigation", "hide toolbar", "activate 0"));
    EXPECT_FALSE(actions.buttonsEnabled);

    // The level follows the dialog: PlanningEngineer while the page can be filled in, observer
    // after the click until the next page, and the saved maintenance at the end.
    proxy.OnUpdateUI(PAGE, DIALOG);
    EXPECT_THAT(controller.TakeCalls(),
                ElementsAre("level PlanningEngineer", "refresh",
                            AllOf(StartsWith("layout"), HasSubstr("viewId=\"999999\"")),
                            StartsWith("data 999999 <MethodPage"), "activate 999999"));
    EXPECT_TRUE(proxy.HasDialogButtons());
    // During a method even this notification is claimed, unlike in the idle case.
    EXPECT_TRUE(proxy.OnUpdateUI(UpdatersRan, u""));
    Click(u"next");
    EXPECT_THAT(controller.TakeCalls(), ElementsAre("level observer", "refresh"));

    proxy.OnUpdateUI(MethodEnded, u"");
    EXPECT_TRUE(proxy.IsMethodActive());
    proxy.OnUpdateUI(ENDED, u"");
    EXPECT_FALSE(proxy.IsMethodActive());
    EXPECT_THAT(controller.TakeCalls(),
                ElementsAre("level maintenance", "refresh", "activate 4", "show navigation", "show toolbar"));
    EXPECT_TRUE(actions.buttonsEnabled);
}

TEST_F(MethodProxy, ADialogSequenceEndsWithItsOwnNotification) {
    // The navigation was hidden before the method, so it must still be hidden afterwards: the end
    // restores the old state and does not simply show everything.
    controller.HideNavigation(true);
    proxy.BeginMethodDialog();
    proxy.OnUpdateUI(MethodPageShown, DIALOG);
    proxy.OnUpdateUI(ENDED, u"");
    EXPECT_EQ(controller.GetActiveViewId(), METHOD_VIEW_ID);

    proxy.OnUpdateUI(MethodEnded, u"");
    EXPECT_FALSE(proxy.IsMethodActive());
    EXPECT_EQ(controller.GetActiveViewId(), 4);
    EXPECT_EQ(controller.GetUserLevel(), u"maintenance");
    EXPECT_TRUE(controller.IsNavigationHidden());
}

TEST_F(MethodProxy, EntriesTravelWithTheClick) {
    proxy.BeginMethodDialog();
    proxy.OnUpdateUI(MethodPageShown, DIALOG);

    EXPECT_TRUE(Fire<CTextDataSetEvent>(u"it's", u"1<2", Input::Valid));
    // An invalid entry is taken but not stored, so the response still holds "1<2" from the line
    // before.
    EXPECT_TRUE(Fire<CTextDataSetEvent>(u"it's", u"refused", Input::Invalid));
    // The second part of the choice is what travels, hence value="7" and not "bar". The empty
    // selection at index -1 is not taken and leaves the 7 in place.
    EXPECT_TRUE(Fire<CComboBoxSetEvent>(u"unit", CChoice(u"bar", u"7"), 0));
    EXPECT_FALSE(Fire<CComboBoxSetEvent>(u"unit", CChoice(), -1));
    // The top bit alone is 2147483648 when written unsigned; a signed conversion would yield a
    // negative number.
    EXPECT_TRUE(Fire<CBitEnumSetEvent>(u"flags", 0x80000000, Input::Valid));
    EXPECT_FALSE(Fire<CGenericSetEvent>(u"unit", u"2024-12-31", Input::Valid));
    // Entries are only gathered so far. The DTM hears of them with the click, in one response.
    EXPECT_THAT(dtm->TakeCalls(), IsEmpty());

    EXPECT_TRUE(Click(u"next"));
    EXPECT_THAT(dtm->TakeCalls(),
                ElementsAre(AllOf(StartsWith(R"(respond <MethodPage clicked="next">)"),
                                  HasSubstr(R"(value="1&lt;2"/><Value tag="unit" value="7"/>)"
                                            R"(<Value tag="flags" value="2147483648"/>)"))));
}

TEST_F(MethodProxy, AfterADialogThatIsNoXmlEntriesDoNotReachTheEditModel) {
    proxy.StartMethod(u"trim");
    proxy.OnUpdateUI(PAGE, DIALOG);
    // The exception reaches the caller, but the method stays active. Entries are still claimed,
    // and AbortMethod can still cancel it.
    EXPECT_THROW(proxy.OnUpdateUI(PAGE, u"no XML"), _com_error);
    EXPECT_TRUE(Fire<CTextDataSetEvent>(u"12", u"1", Input::Valid));

    dtm->TakeCalls();
    proxy.AbortMethod();
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre("cancel"));
    EXPECT_FALSE(proxy.IsMethodActive());
}
} // namespace
