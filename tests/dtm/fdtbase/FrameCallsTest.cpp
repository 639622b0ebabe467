#include "dtm/base/IDTMNotification.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/CommunicationError.h"
#include "dtm/documents/IContainerServices.h"
#include "tests/dtm/fdtbase/DtmFixture.h"

using testing::StartsWith;
using enum DTMState;

namespace {

class FrameCalls : public DtmFixture {
protected:
    IDTMNotification& Signals() { return dtm->GetNotification(); }
    IContainerServices& Services() { return dtm->GetContainerServices(); }

    /// Connects and disconnects, fails to connect, and loses a connection.
    void GoThroughConnections() {
        const std::u16string aborted = BuildCommunicationErrorDocument(u"abort", u"PT-1");
        IDTMStatus& status = dtm->GetDTMStatus();
        OnWorker([&] {
            for (const DTMState state :
                 {CommunicationSet, GoingOnline, Online, Online, GoingOffline, CommunicationSet, GoingOnline})
                status.SetState(state, {});
            status.SetState(CommunicationSet, u"no XML");
            status.SetState(GoingOnline, {});
            status.SetState(Online, {});
            status.SetState(CommunicationSet, aborted);
            status.SetState(Configured, {});
        });
    }
};

} // namespace

TEST_F(FrameCalls, SignalsOfAWorkerArriveOnTheFramesThread) {
    const auto sendAll = [this] {
        IDTMNotification& signals = Signals();
        signals.SignalFunctionFinished(u"f", true);
        signals.SingalApplicationClosed(u"v");
        signals.SignalOnlineStateChanged(false);
        signals.SignalProgress(u"Reading", 40, ProgressDisplay::Show);
        signals.SignalUploadFinished(u"u", false);
        signals.SignalDownloadFinished(u"d", false);
        signals.SignalPrint(2, CheckPrintable::Yes);
        signals.SignalPrint(2, CheckPrintable::No);
        signals.SignalAuditTrailEvent(u"<FDT xmlns='x-schema:DTMAuditTrailSchema.xml' unknown='1'/>");
        signals.SignalExplorerEventB(u"one", u"two");
        return signals.SignalSaveRequest() + signals.SignalAuditTrailTransaction(true) +
               signals.SignalAuditTrailTransaction(false);
    };
    EXPECT_EQ(sendAll(), 0) << "there is no frame yet";
    EXPECT_THAT(log.Text(), Not(HasSubstr("OnProgress failed!")));

    Configure();
    const auto explorer = OpenControl(u"TreelineUI.ExplorerView");
    OnWorker([&] { EXPECT_EQ(sendAll(), 3); });
    EXPECT_THAT(frame->TakeTold(), ElementsAre("OnInvokedFunctionFinished f -1", "OnApplicationClosed v",
                                               "OnOnlineStateChanged sys 0", "OnProgress sys Reading 40 -1",
                                               "OnUploadFinished u 0", "OnDownloadFinished d 0",
                                               "OnPrint sys", "OnExplorerEventB one two", "SaveRequest",
                                               "OnStartTransaction sys", "OnEndTransaction sys"));
    EXPECT_THAT(explorer->Heard(dtm->GetUIManager()), ElementsAre("3 two"));

    frame->refused = {"SaveRequest", "OnStartTransaction"};
    EXPECT_EQ(sendAll(), 1);
    EXPECT_THAT(log.Text(), HasSubstr("SaveRequest was not accepted!"));
    frame->refused = {};
    frame->result = E_FAIL;
    frame->during["OnProgress"] = [] { throw 1; };
    EXPECT_EQ(sendAll(), 0);
    EXPECT_THAT(log.Text(), testing::ContainsRegex("OnUploadFinished failed!\\s+-2147467259"));
}

TEST_F(FrameCalls, OnlyASuccessfulTransferMakesTheDataCountAsLoaded) {
    Configure();
    IDTMStatus& status = dtm->GetDTMStatus();
    for (const auto signal :
         {&IDTMNotification::SignalUploadFinished, &IDTMNotification::SignalDownloadFinished}) {
        status.SetModifiedInDevice(true);
        status.SetDataSetState(DataSetState::ValidModified);
        for (const bool success : {false, true}) {
            frame->during["OnUploadFinished"] = frame->during["OnDownloadFinished"] = [&] {
                EXPECT_EQ(status.IsModifiedInDevice(), !success);
                EXPECT_EQ(status.GetDataSetState() == DataSetState::AllDataLoaded, success);
            };
            (Signals().*signal)(u"id", success);
        }
    }
    EXPECT_EQ(frame->TakeTold().size(), 4U);
}

TEST_F(FrameCalls, AScanResponseGoesWhereTheFrameCanReadIt) {
    const std::u16string topology = u"<TopologyScan xmlns='x-schema:DTMTopologyScanSchema.xml'/>";
    const struct {
        FdtVersion version;
        bool hasScanEvents;
        std::u16string response;
        std::string told;
    } cases[] = {
        {FdtVersion::Fdt_1_2_1, true, topology, "OnScanResponse id " + ToUtf8(topology)},
        {FdtVersion::Fdt_1_2_1, true, u"<other", "ScanResult id <other"},
        {FdtVersion::Fdt_1_2, false, u"<other/>", "OnScanResponse id <?xml version='1.0'?>"},
        {FdtVersion::Fdt_1_2_1, false, u"<other/>", ""},
    };
    for (const auto& scan : cases) {
        StartAnew();
        if (!scan.hasScanEvents)
            frame->notOffered = {IDtmScanResultEvents::iid};
        Configure(scan.version);
        Signals().SignalScanResponse(u"id", scan.response);
        if (scan.told.empty())
            EXPECT_THAT(frame->TakeTold(), IsEmpty());
        else
            EXPECT_THAT(frame->TakeTold(), ElementsAre(StartsWith(scan.told)));
    }
}

TEST_F(FrameCalls, AFrameOfFdt12HearsOnlyOnlineAndOfflineAndControlsHearAll) {
    Configure();
    const auto control = OpenControl();
    GoThroughConnections();
    EXPECT_THAT(frame->TakeTold(), ElementsAre("OnOnlineStateChanged sys -1", "OnOnlineStateChanged sys 0",
                                               "OnOnlineStateChanged sys -1", "OnOnlineStateChanged sys 0"));
    std::vector<std::string> expected;
    for (const std::string state :
         {"CommunicationSet", "GoingOnline", "Online", "GoingOffline", "CommunicationSet", "GoingOnline",
          "Aborted", "GoingOnline", "Online", "Aborted", "Configured"})
        expected.push_back("1 <DTMInfo state='" + state + "' />");
    EXPECT_EQ(control->Heard(dtm->GetUIManager()), expected);
}

TEST_F(FrameCalls, AFrameOfFdt121GetsADocumentForEveryMoveOfTheConnection) {
    Configure(FdtVersion::Fdt_1_2_1);
    GoThroughConnections();
    std::vector<std::string> moves;
    for (const std::string& entry : frame->TakeTold()) {
        const auto document =
            GetXMLLoader().LoadFromString(FromUtf8(entry.substr(entry.find('<'))), Validation::On);
        moves.push_back(ToUtf8(Host::ValueOf(document, u"//PreviousState/@fdt:dtmStateMachine") + u'>' +
                               Host::ValueOf(document, u"//CurrentState/@fdt:dtmStateMachine") + u' ' +
                               Host::ValueOf(document, u"//@communicationError")));
    }
    EXPECT_THAT(moves,
                ElementsAre("communicationSet>goingOnline ", "goingOnline>online ", "online>goingOffline ",
                            "goingOffline>communicationSet ", "communicationSet>goingOnline ",
                            "goingOnline>communicationSet ", "communicationSet>goingOnline ",
                            "goingOnline>online ", "online>communicationSet abort"));
}

TEST_F(FrameCalls, RequestsFailQuietlyWhenTheStateOrTheFrameForbidsThem) {
    const auto granted = [this] {
        return Services().LockDataSet() + Services().OpenActiveXRequest(u"call") +
               Services().CloseActiveXRequest(u"view", Decoupled::No).value_or(false) +
               (Services().UserDialog(u"question") == u"answer") +
               (Services().GetLinkedDTMs(u"parent", u"path") == std::vector<std::u16string>{u"b", u"a"});
    };
    Enable(FdtVersion::Fdt_1_2_1);
    EXPECT_EQ(granted(), 0);
    EXPECT_THAT(log.Text(), HasSubstr("IFdtContainer::LockDataSet [State:NewEnabled]"));
    EXPECT_THAT(frame->TakeTold(), IsEmpty());

    dtm->SetFdtVersion(FdtVersion::Fdt_1_2);
    OnWorker([&] { EXPECT_EQ(granted(), 5); });
    EXPECT_THAT(frame->TakeTold(), ElementsAre("LockDataSet", "OpenActiveXControlRequest sys call",
                                               "CloseActiveXControlRequest view", "UserDialog sys question",
                                               "GetChildNodes parent path"));
    frame->result = E_FAIL;
    EXPECT_EQ(granted(), 0);
    frame->result = S_OK;
    frame->notOffered = {IFdtActiveX::iid, IFdtDialog::iid, IFdtTopology::iid};
    EXPECT_EQ(granted(), 1);
}

TEST_F(FrameCalls, ACloseRequestReachesTheFrameAfterItsCallerHasReturned) {
    Configure();
    Event asked(Event::Reset::Auto);
    frame->during["CloseActiveXControlRequest"] = [&] { asked.Set(); };
    const std::function<void()> requests[] = {
        [&] { EXPECT_TRUE(Services().CloseActiveXRequest(u"view", Decoupled::Yes)); },
        [&] { EXPECT_EQ(dtm->_CloseRequest(Bstr(u"view").Get()), S_OK); }};
    for (const auto& request : requests) {
        request();
        EXPECT_THAT(frame->TakeTold(), IsEmpty());
        WaitPumpingMessages(asked, INFINITE);
        EXPECT_THAT(frame->TakeTold(), ElementsAre("CloseActiveXControlRequest view"));
    }
}

TEST_F(FrameCalls, AChildIsAskedForItsProtocolsAndReleased) {
    Configure();
    EXPECT_FALSE(Services().IsProtocolRequired(u"nobody", u"Bus"));
    frame->child = dtm.As<IUnknown>(); // any DTM will do
    EXPECT_TRUE(Services().IsProtocolRequired(u"child", u"BUS"));
    EXPECT_FALSE(Services().IsProtocolRequired(u"child", u"Other"));
    EXPECT_THAT(frame->TakeTold(), ElementsAre("GetDtmForSystemTag nobody", "GetDtmForSystemTag child",
                                               "ReleaseDtmForSystemTag child", "GetDtmForSystemTag child",
                                               "ReleaseDtmForSystemTag child"));
    Discard(SmallDtm::Create());
    EXPECT_THAT(log.Text(), Not(HasSubstr("Imbalance")));

    EXPECT_TRUE(Services().GetDTMForSystemTag(u"child"));
    Discard(SmallDtm::Create());
    EXPECT_THAT(log.Text(),
                HasSubstr("Imbalance between GetDTMForSystemTag and ReleaseDTMForSystemTag detected!"));
    EXPECT_TRUE(Services().ReleaseDTMForSystemTag(u"child"));
}
