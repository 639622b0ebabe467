// A state event can reach the frame while the frame is serving a call of the worker.
#include "tests/support/HostedDtm.h"
#include "tests/support/ScriptedChannel.h"

using namespace testing;

namespace {

using StateEvents = HostedDtm;

TEST_F(StateEvents, NoCallOfTheFrameWaitsForTheWorkerBeneathTheEvent) {
    // Both the connection and its loss are reported from inside the worker's request.
    const auto channel = MakeObject<ScriptedChannel>();
    channel->onRequest = [&](const ScriptedChannel::Request& request) {
        if (request.kind == ScriptedChannel::Kind::Connect)
            channel->Answer(request, ScriptedChannel::Connected());
        else
            channel->sink->OnAbort(Bstr(u"ref-1").Get());
    };
    Start();
    const ComPtr<IDtm> dtm = frame.Dtm();
    std::vector<bool> heard;
    inStateChange = [&] {
        heard.push_back(frame.IsOnline());
        EXPECT_TRUE(frame.SetParameters(frame.GetParameters()));
        EXPECT_TRUE(frame.Save());
        EXPECT_TRUE(frame.GetFunctions().documentElement());
        EXPECT_TRUE(frame.GetDeviceStatus().documentElement());
        EXPECT_TRUE(frame.Compare().selectSingleNode(u"//fdt:CommunicationError"));
        frame.GetDocumentation(2);
    };
    VARIANT_BOOL result = VARIANT_FALSE;
    dtm->SetCommunication(channel.Get(), &result);
    EXPECT_THAT(heard, IsSupersetOf({true, false}));

    // A release that begins there ends after the frame has returned.
    const Host::Container::Reports& reports = frame.GetContainer().GetReports();
    inStateChange = [&] {
        dtm->PrepareToReleaseCommunication(&result);
        EXPECT_EQ(result, VARIANT_TRUE);
    };
    ASSERT_TRUE(frame.Request(Transfer::Upload));
    Settle();
    EXPECT_TRUE(reports.preparedToReleaseCommunication);
    dtm->ReleaseCommunication(&result);
    EXPECT_EQ(result, VARIANT_TRUE);
}

} // namespace
