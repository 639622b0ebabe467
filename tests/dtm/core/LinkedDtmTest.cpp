// What the core offers and this transmitter does not use by itself: printing, edit actions, a malfunction.
// The DTM is linked into the test here, so that the test can give it these.
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/core/DTMCore.h"
#include "dtm/documents/AuditTrailEvent.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "tests/support/HostedDtm.h"

using namespace testing;
using namespace Transmitter;

namespace {

class LinkedDtm : public HostedDtm, protected IActionExecutor {
protected:
    void SetUp() override {
        ASSERT_TRUE(dtm->Core().Initialize(ModulePath(), static_cast<IDtm*>(dtm.Get())));
        frame.InitNew(dtm);
        ASSERT_TRUE(frame.Connect());
    }
    void MakePrintable() {
        for (IXMLDOMNode function :
             dtm->Core().GetFunctionManager().GetDocument().selectNodes(u"//StandardFunction"))
            function.setAttribute(u"printableStandardFunction", u"1");
    }
    std::string Title(int32_t functionId) const {
        return ToUtf8(Host::ValueOf(frame.GetDocumentation(functionId), u"//@title"));
    }
    void OnPrint(std::u16string_view) override { printed.push_back(Title(2)); }
    void OnAuditEvent(std::u16string_view event) override { audited.push_back(ToUtf8(event)); }

    bool Run(int32_t actionId, std::u16string_view) override {
        actions.push_back(actionId);
        return true;
    }

    const ComPtr<CDTMCore> dtm = MakeObject<CDTMCore>();
    std::vector<std::string> printed;
    std::vector<std::string> audited;
    std::vector<int32_t> actions;
};

TEST_F(LinkedDtm, OnlyAPrintableFunctionIsDocumented) {
    EXPECT_EQ(Title(2), "");
    MakePrintable();
    EXPECT_EQ(Title(2), "Offline UI");
    EXPECT_EQ(Title(3), "Online UI");

    // The frame fetches the document from inside its event.
    SetItem(u"PrintRequest", u"2");
    Manage(OfflineView, Action::SelectDocumentation, u"2");
    Settle();
    EXPECT_THAT(printed, ElementsAre("Offline UI", "Offline UI"));
}

TEST_F(LinkedDtm, AUserInterfaceAddsItsOwnDocumentationAndAuditEvents) {
    MakePrintable();
    Manage(
        OfflineView, Action::StoreUserDocumentation,
        u"<UserDocumentation functionId='2'><DocumentationData>Own</DocumentationData></UserDocumentation>");
    CAuditTrailEvent event;
    event.InitFunctionEvent(u"Checked by hand");
    Manage(OfflineView, Action::AuditEvent, event.GetXML());
    Settle();
    Bstr documentation;
    dtm->GetDocumentation(Bstr(Host::FunctionCallDocument(2)).Get(), documentation.Out());
    EXPECT_EQ(ToUtf8(documentation.View()), "<DocumentationData>Own</DocumentationData>");
    EXPECT_THAT(audited, ElementsAre(HasSubstr("Checked by hand")));
}

TEST_F(LinkedDtm, AFlushedPrintRequestGivesAnEmptyDocumentNotTheOneBefore) {
    MakePrintable();
    EXPECT_EQ(Title(2), "Offline UI");
    BlockWorker();
    PostCall(GetCurrentThreadId(), [this] {
        VARIANT_BOOL started = VARIANT_FALSE;
        dtm->PrepareToReleaseCommunication(&started);
    });
    EXPECT_EQ(Title(2), "");
    ResumeWorker();
}

TEST_F(LinkedDtm, EveryMethodPageOfAnEditActionIsTakenAway) {
    constexpr char16_t controls[] = u"<ListOfControls><Control controlId='1' tag='16'/></ListOfControls>";
    OpenOnlineView();
    EXPECT_FALSE(Manage(OnlineView, Action::PreEditActions, controls));
    EXPECT_FALSE(Manage(OnlineView, Action::PostEditAction, u"16"));

    CPrimitiveParameter& damping =
        dtm->Core().Context().Online().GetPrimitiveParameter(primary_damping_value);
    damping.SetPreEditAction(1, this);
    damping.SetPostEditAction(2, this);
    const auto runBoth = [&] {
        EXPECT_TRUE(Manage(OnlineView, Action::PreEditActions, controls));
        EXPECT_TRUE(Manage(OnlineView, Action::PostEditAction, u"16"));
    };
    runBoth();
    Settle();

    state.settings.deviceType = 47;
    runBoth();
    Settle();
    EXPECT_THAT(errors, AllOf(SizeIs(2), Each(HasSubstr("not connected"))));

    BlockWorker();
    runBoth();
    DisconnectBlocked();

    EXPECT_THAT(actions, ElementsAre(1, 2));
    EXPECT_THAT(control->Texts(MethodPageShown), AllOf(SizeIs(6), Each(HasSubstr("Please wait"))));
    EXPECT_THAT(control->Texts(MethodEnded), SizeIs(6));
}

TEST_F(LinkedDtm, AMalfunctionOutweighsEveryWarning) {
    IVirtualMemory& online = dtm->Core().Context().Online();
    const uint8_t status = 0xC1;
    online.SetRawValue(device_status, &status);
    EXPECT_EQ(Host::ValueOf(frame.GetDeviceStatus(), u"//@fdt:statusFlag"), u"error");
}

} // namespace
