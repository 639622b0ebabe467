#include "dtm/documents/UIManager.h"

#include "dtm/base/threading/MessageDecoupler.h"
#include "platform/com/Object.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/text/Utf.h"
#include "platform/threads/Clock.h"
#include "tests/support/RecordingContainerServices.h"
#include "tests/support/RecordingNotification.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
std::string Heard(const std::string& control, int32_t kind, const std::string& text) {
    return control + ' ' + std::to_string(kind) + ' ' + text;
}

class Control final : public ComObject<IDtmActiveXControl, IUpdateUI> {
public:
    Control(Recorder& recorder, std::string name)
        : m_recorder(recorder)
        , m_name(std::move(name)) {}
    ~Control() override { m_recorder.Tell(m_name + " released"); }

    HRESULT Init(BSTR, BSTR, IDtm*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT Notify(int32_t kind, VARIANT text) override {
        EXPECT_EQ(GetCurrentThreadId(), m_thread);
        m_recorder.Tell(Heard(m_name, kind, ToUtf8(Variant(text).Text())));
        return S_OK;
    }

private:
    Recorder& m_recorder;
    std::string m_name;
    DWORD m_thread = GetCurrentThreadId();
};

struct Frame final : RecordingNotification, RecordingContainerServices, IDecoupledMessages {
    using Text = std::u16string_view;

    std::function<void()> whenFunctionChanged = [] {};
    std::function<void(Text)> whenAskedToClose = [](Text) {};

    void SignalFunctionChanged() override {
        RecordingNotification::SignalFunctionChanged();
        whenFunctionChanged();
    }
    std::optional<bool> CloseActiveXRequest(Text invokeId, Decoupled decoupled) override {
        RecordingContainerServices::CloseActiveXRequest(invokeId, decoupled);
        whenAskedToClose(invokeId);
        return true;
    }
    void OnDecoupledMessage(std::u16string) override {}
    void OnDecouplerClosed() override {}
};

class UIManager : public testing::Test {
protected:
    UIManager() {
        decoupler->Create(frame);
        manager->Initialize({&frame, [](auto*) {}}, frame, decoupler);
    }
    ~UIManager() override {
        manager.reset();
        decoupler->PostClose();
        PumpMessages();
    }

    /// The name is also the ProgID and, with "id-" in front, the invoke id.
    void Open(const std::string& name) {
        manager->RegisterControl(FromUtf8(name), FromUtf8("id-" + name),
                                 MakeObject<Control>(frame, name).Get());
        EXPECT_THAT(frame.TakeTold(), ElementsAre("function changed"));
    }
    std::vector<std::string> Delivered() {
        clock.Turn(1);
        return frame.TakeTold();
    }

    TestClock clock;
    Frame frame;
    std::shared_ptr<CMessageDecoupler> decoupler = std::make_shared<CMessageDecoupler>();
    std::unique_ptr<CUIManager> manager = std::make_unique<CUIManager>();
};
} // namespace

TEST_F(UIManager, DeliversLaterAndInOrderOnTheFramesThread) {
    Open("offline");
    Open("online");
    const Thread sender([&] { manager->NotifyAll(UpdatersRan, u"17"); });
    WaitForSingleObject(sender, INFINITE);
    manager->NotifyControl(u"online", IdentityCheckEnded, u"1");
    manager->NotifyControl(u"ONLINE", IdentityCheckEnded, u"2");
    EXPECT_THAT(frame.TakeTold(), IsEmpty());
    EXPECT_THAT(Delivered(),
                ElementsAre(Heard("offline", UpdatersRan, "17"), Heard("online", UpdatersRan, "17"),
                            Heard("online", IdentityCheckEnded, "1")));
}

TEST_F(UIManager, AnUploadSuppressesAllButTheEndsOfWaits) {
    Open("ui");
    for (const auto kind : {UploadStarted, UpdatersRan, WritePassEnded, HartCommandEnded, ParameterReceived,
                            MethodEnded, DownloadEnded, UploadEnded, DTMInfoChanged})
        manager->NotifyAll(kind, u"x");
    EXPECT_THAT(Delivered(), ElementsAre(Heard("ui", WritePassEnded, "x"), Heard("ui", HartCommandEnded, "x"),
                                         Heard("ui", MethodEnded, "x"), Heard("ui", DownloadEnded, "x"),
                                         Heard("ui", UploadEnded, "x"), Heard("ui", DTMInfoChanged, "x")));
}

TEST_F(UIManager, StatusChangesDuringAnUploadArriveJustBeforeItsEnd) {
    Open("ui");
    manager->NotifyAll(UploadStarted, {});
    for (const auto* status : {u"busy", u"idle", u"aborted", u"busy", u"idle"})
        manager->NotifyAll(DTMInfoChanged, status);
    EXPECT_THAT(Delivered(), IsEmpty());
    manager->NotifyAll(UploadEnded, u"Error");
    EXPECT_THAT(Delivered(),
                ElementsAre(Heard("ui", DTMInfoChanged, "aborted"), Heard("ui", DTMInfoChanged, "busy"),
                            Heard("ui", DTMInfoChanged, "idle"), Heard("ui", UploadEnded, "Error")));
}

TEST_F(UIManager, SuppressionEndsWithTheLastControl) {
    Open("first");
    manager->NotifyAll(UploadStarted, {});
    manager->UnregisterControl(u"id-first");
    manager->NotifyAll(UploadEnded, u"Success");
    frame.TakeTold();

    Open("second");
    manager->NotifyAll(DTMInfoChanged, u"x");
    EXPECT_THAT(Delivered(), ElementsAre(Heard("second", DTMInfoChanged, "x")));
}

TEST_F(UIManager, NothingReachesAControlThatHasUnregistered) {
    Open("gone");
    Open("stays");
    manager->NotifyAll(UpdatersRan, u"1");
    frame.whenFunctionChanged = [&] {
        // A frame that dispatches messages in its handler, while another thread needs the manager.
        const Thread other([&] { EXPECT_FALSE(manager->IsControlRegistered(u"gone")); });
        WaitForSingleObject(other, INFINITE);
        clock.Turn(1);
    };
    manager->UnregisterControl(u"ID-GONE");
    manager->UnregisterControl(u"id-gone");
    EXPECT_THAT(Delivered(), ElementsAre("gone released", "function changed",
                                         Heard("stays", UpdatersRan, "1"), "application closed id-gone"));
    EXPECT_TRUE(manager->HasRegisteredControls());
}

TEST_F(UIManager, ClosesControlsAndDoesNotWaitForEverForOne) {
    Open("obedient");
    Open("stubborn");
    frame.whenAskedToClose = [&](std::u16string_view invokeId) {
        if (invokeId == u"id-obedient")
            PostCall(GetCurrentThreadId(), [&] { manager->UnregisterControl(u"id-obedient"); });
    };
    const DWORD start = GetTickCount();
    EXPECT_TRUE(manager->CloseAll());
    EXPECT_NEAR(GetTickCount() - start, 100, 10);
    EXPECT_THAT(frame.TakeTold(), ElementsAre("close id-obedient", "close id-stubborn", "obedient released",
                                              "function changed", "application closed id-obedient"));
    EXPECT_TRUE(manager->IsControlRegistered(u"stubborn"));

    manager->Shutdown();
    manager->NotifyAll(DTMInfoChanged, u"x");
    EXPECT_THAT(Delivered(), IsEmpty());
    manager.reset();
    EXPECT_THAT(frame.TakeTold(), ElementsAre("stubborn released"));
}

TEST_F(UIManager, ACloseRequestReachesTheFrameLaterUnlessTheDtmIsGone) {
    EXPECT_FALSE(CUIManager().CloseRequest(u"1"));

    EXPECT_TRUE(manager->CloseRequest(u"2"));
    EXPECT_THAT(frame.TakeTold(), IsEmpty());
    EXPECT_THAT(Delivered(), ElementsAre("close 2"));

    EXPECT_TRUE(manager->CloseRequest(u"3"));
    manager.reset();
    EXPECT_THAT(Delivered(), IsEmpty());
}
