/*
 * Runs hosted ActiveX controls against a scripted DTM, from registration to release, and checks
 * what the DTM and the edit model were told. Init registers with the DTM, asks for its lock and,
 * once there is a window, sets up the edit model; closing releases the model and unregisters. Both
 * the DTM and the recording edit model keep a list of calls, and TakeCalls empties it, so a check
 * covers only what happened since the one before. Tests on ControlFrame call Init themselves,
 * while those on RunningFrame use a control that is already running.
 */
#include "platform/fdt/IAltControlServices.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/threads/Wait.h"
#include "platform/windows/controls/Splitter.h"
#include "tests/ui/framework/FrameFixture.h"
#include "ui/framework/areas/SharedIcons.h"

namespace {

using ControlFrame = FrameFixture;
using RunningFrame = InitializedFrame;

TEST_F(ControlFrame, RegistersShowsTheDtmAndLetsGo) {
    // The handler runs inside Init, so it has to be in place before that call.
    control.Model().onSetUp = [&] {
        // A quarter of a width of 800 gives the splitter position of 200 that is checked below.
        control.Controller().SetNavigationWidthRatio(0.25);
        control.Controller().GetNavigationArea()->AddEntry(3, u"First", TVI_ROOT);
    };
    EXPECT_TRUE(control.Init(dtm.Get()));
    EXPECT_EQ(dtm->TakeCalls(), Lines{"register Sample.Control 7 lock"});
    EXPECT_TRUE(control.Controller().IsEditAllowed());
    EXPECT_TRUE(control.Controller().IsPrivateDialogEnabled());
    EXPECT_EQ(control.Model().GetUserLevel(), u"maintenance");
    EXPECT_EQ(control.Model().GetFunctionCall(), SampleFunctionCall);
    EXPECT_TRUE(User::FindByText(control.Window(), u"Pressure & more"));
    EXPECT_EQ(CStatusBarCtrl(control.Area(WindowClass::StatusBar)).GetText(0), u"Connected");
    EXPECT_EQ(CSplitterWindow(control.Area(WindowClass::Splitter)).GetSplitterPos(), 200);
    // The 3 comes from the entry added during set-up. No view was made for it, so the frame asks
    // the model for one.
    EXPECT_EQ(Events(), Lines{"request 3"});
    EXPECT_EQ(GetFocus(), Tree());

    control.Model().canClose = false;
    // A refusal must leave the registration alone: the list taken further down holds a single
    // unregister line, which belongs to the later, accepted call.
    EXPECT_FALSE(control.PrepareToRelease());
    control.Model().canClose = true;
    EXPECT_TRUE(control.PrepareToRelease());
    // Releasing twice is allowed and the second call adds nothing, as the single "unregister" and
    // "release" lines show.
    EXPECT_TRUE(control.PrepareToRelease());
    // A notification that comes after the release still gets S_OK but does not reach the model,
    // whose list has no update line.
    EXPECT_EQ(control.Notify(UpdatersRan), S_OK);
    EXPECT_EQ(dtm->TakeCalls(), Lines{"unregister 7 unlock"});
    EXPECT_EQ(control.Model().TakeCalls(), (Lines{"set up", "release"}));
}

// Both refusals come before registration, so there is nothing to undo: releasing afterwards
// succeeds and neither list has a line.
TEST_F(ControlFrame, NeedsADtmAndAFunctionCall) {
    EXPECT_FALSE(control.Init(nullptr));
    EXPECT_FALSE(control.Init(dtm.Get(), u"7", u"<FDT xmlns='x-schema:dtmfunctioncallschema.xml'/>"));
    EXPECT_TRUE(control.PrepareToRelease());
    EXPECT_EQ(dtm->TakeCalls(), Lines{});
    EXPECT_EQ(control.Model().TakeCalls(), Lines{});
}

TEST_F(ControlFrame, IsReadOnlyWithoutTheLockAndNeedsNoInformation) {
    // Without the lock Init still succeeds, but the control is read-only. The last line then lacks
    // "unlock", because a lock that was not granted must not be given back.
    dtm->lockGranted = VARIANT_FALSE;
    dtm->info = u"no XML";
    EXPECT_TRUE(control.Init(dtm.Get()));
    EXPECT_FALSE(control.Controller().IsEditable());
    EXPECT_TRUE(control.Close());
    EXPECT_EQ(dtm->TakeCalls().back(), "unregister 7");
}

TEST_F(ControlFrame, AFailedSetUpGivesTheLockBack) {
    // The exception leaves Init as a _com_error. The model is still released although its set-up
    // did not finish, and the lock goes back exactly once even though PrepareToRelease is called
    // again afterwards.
    control.Model().onSetUp = [] { throw std::runtime_error("no pages"); };
    EXPECT_THROW(control.Init(dtm.Get()), _com_error);
    EXPECT_FALSE(control.Init(dtm.Get())) << "it has no edit model any more";
    EXPECT_TRUE(control.PrepareToRelease());
    EXPECT_EQ(dtm->TakeCalls(), (Lines{"register Sample.Control 7 lock", "unregister 7 unlock"}));
    EXPECT_EQ(control.Model().TakeCalls(), (Lines{"set up", "release"}));
}

TEST_F(ControlFrame, RefusesASecondInitWhoseLockWouldNeverBeGivenBack) {
    EXPECT_TRUE(control.Init(dtm.Get(), u"7"));
    // The refusal comes before any call to the DTM, so no register line for 8 appears and the
    // first registration, 7, is the one that ends.
    EXPECT_FALSE(control.Init(dtm.Get(), u"8"));
    EXPECT_TRUE(control.PrepareToRelease());
    EXPECT_EQ(dtm->TakeCalls(), (Lines{"register Sample.Control 7 lock", "unregister 7 unlock"}));
}

TEST_F(ControlFrame, AnEditModelThatFailsToEndDoesNotKeepTheLock) {
    // Both steps of ending the model throw. Close must get past them, since a lock that stayed
    // with the DTM would outlast the control.
    struct Failing : CEditModelBase {
        bool CanClose() override { throw _com_error(E_FAIL); }
        void Release() override { throw _com_error(E_FAIL); }
    };
    HostedControl<Failing> failing;
    failing.Show(desktop.Window(), {});
    failing.Init(dtm.Get());
    EXPECT_TRUE(failing.Close());
    EXPECT_EQ(dtm->TakeCalls().back(), "unregister 7 unlock");
}

TEST_F(ControlFrame, PrefersTheAlternativeServices) {
    struct AltServices : ComObject<IAltControlServices, IAltBaseServices> {
        // Counts up on registration and down on its end, so 1 after Init and 0 after Close show
        // that the calls are paired.
        int registered = 0;
        HRESULT RegisterControl(BSTR, BSTR, IDtmActiveXControl*, VARIANT_BOOL, VARIANT_BOOL*) override {
            ++registered;
            return S_OK;
        }
        HRESULT UnregisterControl(BSTR, VARIANT_BOOL, VARIANT_BOOL*) override {
            --registered;
            return S_OK;
        }
        HRESULT GetText(BSTR key, BSTR* text) override {
            *text = SysAllocString(u"text of " + std::u16string(TextOf(key)));
            return S_OK;
        }
        HRESULT GetDTMInfo(BSTR* text) override {
            *text = SysAllocString(u"<DTMInfo name='other'/>");
            return S_OK;
        }
    };
    struct AltDtm : ScriptedDtm {
        ComPtr<AltServices> alt = MakeObject<AltServices>();
        HRESULT QueryInterface(const GUID& id, void** object) override {
            // Only the two alternative interfaces lead to the other object. Every other query is
            // answered as for an ordinary DTM, which therefore still offers its usual services as
            // well.
            return id == IAltControlServices::iid || id == IAltBaseServices::iid
                       ? alt->QueryInterface(id, object)
                       : ScriptedDtm::QueryInterface(id, object);
        }
    };
    const auto other = MakeObject<AltDtm>();
    EXPECT_TRUE(control.Init(other.Get()));
    EXPECT_EQ(other->alt->registered, 1);
    // The name "other" from GetDTMInfo is itself looked up with GetText, so this one string shows
    // that both answers came from the alternative services.
    EXPECT_TRUE(User::FindByText(control.Window(), u"text of other"));
    control.Close();
    EXPECT_EQ(other->alt->registered, 0);
    EXPECT_EQ(other->TakeCalls(), Lines{});
}

TEST_F(ControlFrame, InitMayComeBeforeTheWindow) {
    HostedControl<RecordingEditModel> early;
    // Init succeeds without a window, but the set-up waits for Show. The notification in between
    // is accepted and dropped: after Show the list holds "set up" and no update.
    EXPECT_TRUE(early.Init(dtm.Get()));
    EXPECT_EQ(early.Notify(UpdatersRan), S_OK);
    EXPECT_EQ(early.Model().TakeCalls(), Lines{});
    early.Show(desktop.Window(), MakeRect(0, 0, 500, 400));
    EXPECT_EQ(early.Model().TakeCalls(), Lines{"set up"});
    EXPECT_TRUE(User::FindByText(early.Window(), u"Pressure & more"));
}

TEST_F(ControlFrame, IsCalledByName) {
    const auto dispatch = control.object.As<IDispatch>();
    EXPECT_EQ(dispatch.Get(), control.object.As<IUpdateUI>().Get());
    const auto call = [&](std::u16string_view name, const std::vector<Variant>& values, Variant& result) {
        DISPID member = 0;
        if (const HRESULT found = dispatch->GetIDsOfNames(name, &member); FAILED(found))
            return found;
        std::vector<VARIANT> arguments;
        // These are plain copies of the structures; strings and objects in them still belong to
        // `values`, which lives until Invoke has returned.
        for (const auto& value : values)
            arguments.push_back(value.Get());
        return dispatch->Invoke(member, arguments, result.Out());
    };
    Variant result;
    const Variant functionCall(SampleFunctionCall);
    // A number in place of the DTM is refused before anything is set up, so the same call with a
    // real DTM can follow, and the final list has just one "set up".
    EXPECT_EQ(call(u"init", {Variant(u"7"), functionCall, Variant(5)}, result), DISP_E_TYPEMISMATCH);
    EXPECT_EQ(call(u"init", {Variant(u"7"), functionCall, Variant(dtm->Unknown().Get())}, result), S_OK);
    EXPECT_EQ(result.Get().boolVal, VARIANT_TRUE);
    EXPECT_EQ(call(u"Notify", {Variant(120), Variant(15)}, result), S_OK);
    EXPECT_EQ(call(u"Notify", {Variant(120)}, result), DISP_E_BADPARAMCOUNT);
    // The name has no member number, so the lambda returns the error of GetIDsOfNames and does not
    // get as far as Invoke.
    EXPECT_EQ(call(u"Refresh", {}, result), DISP_E_UNKNOWNNAME);
    EXPECT_EQ(call(u"PrepareToRelease", {}, result), S_OK);
    EXPECT_EQ(control.Model().TakeCalls(), (Lines{"set up", "update 120 15", "release"}));
}

TEST_F(RunningFrame, StacksItsAreas) {
    // Listed from top to bottom, because `heights` expects each area to start where the one before
    // it ends.
    const std::vector areas = {GetParent(User::FindByText(control.Window(), u"Pressure & more")),
                               control.Area(WindowClass::ToolBar), control.Area(WindowClass::Splitter),
                               control.Controller().GetActionArea()->GetHwnd(),
                               control.Area(WindowClass::StatusBar)};
    // Checks on the way that the areas span the full width of 800, without gaps or overlaps, and
    // that together they fill the window. A hidden area counts as one of height 0.
    const auto heights = [&] {
        User::Settle();
        std::vector<LONG> found;
        LONG top = 0;
        for (const HWND area : areas) {
            const RECT rect = RectInParent(area);
            EXPECT_EQ(rect, MakeRect(0, top, 800, rect.Height()));
            found.push_back(rect.Height());
            top = rect.bottom;
        }
        EXPECT_EQ(top, GetClientRect(control.Window()).Height());
        return found;
    };
    const auto usual = heights();
    EXPECT_EQ(usual[0], 69);
    EXPECT_EQ(usual[3], 45);

    control.Controller().HideActionArea(true);
    control.Controller().HideToolbar(true);
    // The splitter takes over the room of both hidden areas: its own height, the tool bar's and
    // the action area's 45.
    EXPECT_EQ(heights(), (std::vector{69, 0, usual[1] + usual[2] + 45, 0, usual[4]}));
    control.Controller().HideActionArea(false);
    control.Controller().HideToolbar(false);
    control.Move(MakeRect(0, 0, 800, 10));
    // With only 10 pixels the status bar takes them all and the others shrink to 0. Growing again
    // must bring back the usual heights, so nothing may be derived from the shrunken ones.
    EXPECT_EQ(heights(), (std::vector{0, 0, 0, 0, 10}));
    control.Move(MakeRect(0, 0, 800, 600));
    EXPECT_EQ(heights(), usual);
}

TEST_F(RunningFrame, DeliversNotificationsAtOnceUnlessAskedToDefer) {
    EXPECT_EQ(control.object->Notify(ParameterReceived, VARIANT{}), S_OK);
    // An object cannot serve as the notification's text. The call fails and the model hears
    // nothing, so only the "update 100" of the empty VARIANT is listed.
    EXPECT_EQ(control.object->Notify(ParameterReceived, Variant(dtm->Unknown().Get()).Get()), E_FAIL);
    EXPECT_EQ(control.Model().TakeCalls(), Lines{"update 100"});

    // The notification is raised from within an event. At first the update has arrived by the time
    // FireEvent returns; after DeferUpdatesInEvents it waits until messages are processed, which
    // Settle does here.
    control.Model().events.onEvent = [&](CUIEventBase&) { return control.Notify(UpdatersRan, u"4") == S_OK; };
    CActionEvent click(50);
    control.Controller().FireEvent(click);
    EXPECT_EQ(control.Model().TakeCalls(), Lines{"update 120 4"});

    control.object->DeferUpdatesInEvents();
    control.Controller().FireEvent(click);
    EXPECT_EQ(control.Model().TakeCalls(), Lines{});
    User::Settle();
    EXPECT_EQ(control.Model().TakeCalls(), Lines{"update 120 4"});
}

// The frame application may close a control while that one shows a question.
TEST_F(RunningFrame, OutlivesTheEventInWhichItIsClosed) {
    // `alive` is destroyed with the model, so a weak pointer to it tells when the model is gone.
    struct Watched : RecordingEditModel {
        std::shared_ptr<void> alive = std::make_shared<int>();
    };
    // Closes once from the button's click and once from the entry in a field, which ends when the
    // click on OK takes the focus away.
    for (const bool byButton : {true, false}) {
        HostedControl<Watched> closing;
        closing.Show(desktop.Window(), MakeRect(0, 0, 800, 600));
        ShowWindow(GetParent(control.Window()), SW_HIDE);
        // Taken while the control still has its window; the site outlives the control and is
        // destroyed at the end of each round.
        const HWND site = GetParent(closing.Window());
        closing.Init(dtm.Get());
        closing.Controller().ParseLayout(u"<ApplicationArea>" + ViewWithField(3) + u"</ApplicationArea>");
        closing.Controller().ActivateView(3);
        closing.Controller().GetActionArea()->AddButton(50, u"OK", ButtonPlacement::Right);
        const std::weak_ptr alive = closing.Model().alive;
        // Pumping messages after Close gives a pending destruction its chance to run. The model
        // must last until the handler has returned, and setting an error on the event must still
        // work then. Only after the click may it be gone.
        closing.Model().events.onEvent = [&](CUIEventBase& event) {
            EXPECT_TRUE(closing.Close());
            PumpMessages();
            EXPECT_FALSE(alive.expired());
            event.SetError(u"too late");
            return true;
        };
        if (!byButton)
            User::Replace(User::Children(closing.Controller().FindView(3)->GetHwnd(), WindowClass::Edit)[0],
                          u"1");
        User::Click(User::FindByText(closing.Window(), u"OK"));
        EXPECT_TRUE(alive.expired());
        DestroyWindow(site);
    }
}

TEST_F(RunningFrame, AControlThatNeverStartedTakesNothingFromTheOthers) {
    Parse(u"<Entry assignedApplicationViewId='3'/>", ViewWithField(3));
    const HWND edit = User::Children(ViewWindow(3), WindowClass::Edit).at(0);
    control.Controller().FindView(3)->SetToolTip(edit, u"Still here");

    // Closed without Init, so it has nothing of its own to give back. If it let go of the tool
    // tips or shared icons anyway, the running control would lose them.
    HostedControl<RecordingEditModel> unused;
    unused.Show(desktop.Window(), {});
    unused.Close();
    EXPECT_EQ(User::ToolTipAt(edit), u"Still here");
    EXPECT_TRUE(CSharedIcons::GetIcon(SharedIcon::Error));
}

} // namespace
