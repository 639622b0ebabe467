// Whatever the frame does with its answers, nobody hangs and nobody gets another's.
#include "dtm/communication/CommunicationProvider.h"

#include "tests/dtm/communication/LineFixture.h"
#include "tests/support/ServingThread.h"
#include "tests/support/XmlTesting.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

constexpr DWORD Grace = CCommunicationProvider::ReleaseGraceTime;
constexpr DWORD Hour = 3'600'000;

struct ProviderTest : LineFixture {
    void ExpectStates(ConnectionState connection, DTMState state) {
        EXPECT_EQ(provider->GetConnectionState(), connection);
        EXPECT_EQ(dtm.state, state);
    }
    void FrameAborts(std::u16string_view reference) { channel->sink->OnAbort(Bstr(reference).Get()); }
    WaitResult Wait(std::u16string_view invokeId, DWORD timeout) {
        return provider->WaitForResponse(completed, invokeId, timeout);
    }

    PendingRequest completed;
};

TEST_F(ProviderTest, TheDtmStateFollowsTheConnection) {
    Call connect(Reconnect);
    const Request request = LastRequest();
    ExpectStates(ConnectionState::Connecting, DTMState::GoingOnline);
    EXPECT_FALSE(hart.IsConnected());
    channel->Answer(request, ScriptedChannel::Connected());
    EXPECT_EQ(connect.Join(), "ok");
    EXPECT_TRUE(hart.IsConnected());
    EXPECT_EQ(Outcome(Reconnect), "2402");

    AnswerAtOnce(Failed);
    EXPECT_THAT(Outcome(Disconnect), StartsWith("563"));
    AnswerAtOnce(u"<FDT><DisconnectResponse/></FDT>");
    EXPECT_EQ(Outcome(Disconnect), "ok");
    EXPECT_THAT(dtm.TakeTold(), ElementsAre("state GoingOnline", "state Online", "state GoingOffline",
                                            "state Online", "state GoingOffline", "state CommunicationSet"));
    EXPECT_EQ(Outcome(Disconnect), "546");
    EXPECT_EQ(Outcome(Exchange), "546");
    EXPECT_EQ(channel->requests.size(), 3U);
}

TEST_F(ProviderTest, RequestsAreCheckedBeforeTheyAreSent) {
    const auto protocols = [this] { EXPECT_EQ(provider->GetSupportedProtocols(), u"<FDT/>"); };
    EXPECT_EQ(Outcome(protocols), "ok");
    EXPECT_EQ(Outcome([this] { provider->SequenceStart(); }), "531");

    dtm.state = DTMState::Configured;
    EXPECT_EQ(Outcome(Reconnect), "525");
    EXPECT_EQ(Outcome([this] { provider->SequenceBegin(); }), "525");
    dtm.state = DTMState::CommunicationSet;
    dtm.SetCommunication(nullptr);
    EXPECT_EQ(Outcome(Reconnect), "542");
    EXPECT_EQ(Outcome(protocols), "542");
    provider->Terminate();
    EXPECT_EQ(Outcome(Reconnect), "528");
    EXPECT_THAT(channel->requests, IsEmpty());
    EXPECT_THAT(dtm.TakeTold(), IsEmpty());

    DtmStatusDouble withoutInterfaces;
    EXPECT_EQ(Outcome([this] { provider->Initialize(nullptr); }), "551 poDTMStatus == NULL");
    EXPECT_EQ(Outcome([&] { provider->Initialize(&withoutInterfaces); }), "551");
    EXPECT_FALSE(provider->IsInitialized());
}

TEST_F(ProviderTest, ARefusedRequestLeavesTheStateOfBefore) {
    const struct {
        HRESULT result;
        VARIANT_BOOL accepted;
        const char* outcome;
    } refusals[] = {
        {S_OK, VARIANT_FALSE, "567"}, {S_OK, 1, "567"}, {E_FAIL, VARIANT_TRUE, "549 -2147467259"}};
    for (const auto& refusal : refusals) {
        const auto expectRefused = [&](const std::function<void()>& request) {
            channel->result = refusal.result;
            channel->accepted = refusal.accepted;
            EXPECT_EQ(Outcome(request), refusal.outcome);
            channel->result = S_OK;
            channel->accepted = VARIANT_TRUE;
            EXPECT_EQ(Wait(LastRequest().invokeId, INFINITE), WaitResult::Disabled);
        };
        AnswerAtOnce(ScriptedChannel::Connected()); // and refuses all the same
        expectRefused(Reconnect);
        ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);
        Connect();
        expectRefused(Exchange);
        expectRefused(Disconnect);
        ExpectStates(ConnectionState::Connected, DTMState::Online);
        hart.Abort();
    }
}

TEST_F(ProviderTest, OnlyTheFirstAnswerWithTheRightIdCounts) {
    Connect();
    Call first(Exchange);
    const Request earlier = LastRequest();
    channel->Answer(earlier, ScriptedChannel::Reply(1, u"01"));
    channel->Answer(earlier, ScriptedChannel::Reply(1, u"EE"));
    EXPECT_EQ(first.Join(), "ok");
    EXPECT_EQ(reply, u"01");

    Call second(Exchange);
    const Request current = LastRequest();
    channel->Answer(earlier, ScriptedChannel::Reply(1, u"EE"));
    channel->Answer({Kind::Transaction, u"", u""}, ScriptedChannel::Reply(1, u"EE"));
    channel->Answer(channel->requests.front(), ScriptedChannel::Connected(u"other"));
    clock.Turn(Hour);
    EXPECT_FALSE(second.HasEnded());

    // From a third thread, and through the wrong method of the sink.
    const ServingThread other;
    InvokeOn(other.Id(), [&] {
        channel->Answer({Kind::Disconnect, current.invokeId, u""}, ScriptedChannel::Reply(1, u"02"));
    });
    EXPECT_EQ(second.Join(), "ok");
    EXPECT_EQ(reply, u"02");
    EXPECT_EQ(provider->GetCommunicationReference(), u"ref-1");
    ExpectStates(ConnectionState::Connected, DTMState::Online);
}

TEST_F(ProviderTest, ARequestThatTimesOutIsForgottenUnlessItIsKept) {
    provider->ConnectRequest(u"late", u"", u"");
    EXPECT_EQ(Wait(u"late", 500), WaitResult::Timeout);
    channel->Answer(LastRequest(), ScriptedChannel::Connected());
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);

    Connect();
    provider->DisconnectRequest(u"late", u"");
    EXPECT_EQ(Wait(u"late", 500), WaitResult::Timeout);
    ExpectStates(ConnectionState::Connected, DTMState::Online);

    provider->TransactionRequest(u"kept", u"", Keep::Yes);
    const Request kept = LastRequest();
    provider->TransactionRequest(u"once", u"");
    EXPECT_EQ(Wait(u"kept", 500), WaitResult::Timeout);
    channel->Answer(kept, u"a");
    channel->Answer(LastRequest(), u"b");
    channel->Answer(kept, u"c");
    for (const auto& [invokeId, response] : {std::pair{u"once", u"b"}, {u"", u"a"}, {u"kept", u"c"}}) {
        EXPECT_EQ(Wait(invokeId, 0), WaitResult::Response);
        EXPECT_EQ(completed.response, response);
    }
}

TEST_F(ProviderTest, ASecondWaiterIsTurnedAwayUntilTheFirstHasLeft) {
    Connect();
    DWORD waiter = 0;
    Call first([&] {
        waiter = GetCurrentThreadId();
        Exchange();
    });
    const Request request = LastRequest();
    HartStatus other;
    const auto second = [&] { hart.DataExchange(1, u"", other); };
    EXPECT_EQ(Outcome(second), "568 2");

    // The first is busy with a message while its answer comes and the provider ends and starts anew.
    Event resume(Event::Reset::Manual);
    PostCall(waiter, [&] { WaitForSingleObject(resume, INFINITE); });
    Settle();
    channel->Answer(request, ScriptedChannel::Reply(1, u"01"));
    EXPECT_EQ(Outcome(second), "568 2");
    provider->Terminate();
    provider->Initialize(&dtm);
    resume.Set();
    EXPECT_EQ(first.Join(), "ok");
    EXPECT_EQ(reply, u"01");
}

TEST_F(ProviderTest, ARequestThatIsDroppedBeforeItsWaitBeginsDoesNotHang) {
    channel->onRequest = [this](const Request&) {
        provider->Terminate();
        provider->Initialize(&dtm);
    };
    EXPECT_EQ(Outcome(Reconnect), "568 1");
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);
}

TEST_F(ProviderTest, AnAbortFromEitherSideWakesTheWaiter) {
    Connect();
    Call exchange(Exchange);
    Settle();
    FrameAborts(u"another");
    FrameAborts(u"");
    ExpectStates(ConnectionState::Connected, DTMState::Online);
    FrameAborts(u"ref-1");
    EXPECT_EQ(exchange.Join(), "568 3");
    ExpectStates(ConnectionState::Aborted, DTMState::CommunicationSet);
    EXPECT_THAT(dtm.TakeTold(), ElementsAre(HasSubstr(R"(communicationError="abort" tag="PT-1")")));

    Connect();
    Call disconnect(Disconnect);
    Settle();
    hart.Abort();
    EXPECT_EQ(disconnect.Join(), "568 3");
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);

    dtm.state = DTMState::Configured;
    FrameAborts(u"");
    provider->Terminate();
    EXPECT_EQ(dtm.state, DTMState::Configured);
}

TEST_F(ProviderTest, TerminateAbortsTheConnectionAndEndsEveryWait) {
    Connect(u"a&apos;&lt;b");
    provider->BindToThread();
    Call exchange(Exchange);
    const Request request = LastRequest();
    provider->Terminate();
    EXPECT_EQ(exchange.Join(), "568 3");
    ASSERT_EQ(channel->aborts.size(), 1U);
    EXPECT_THAT(ToUtf8(channel->aborts[0]), StartsWith("<?xml version='1.0' ?><FDT>"));
    EXPECT_EQ(Loaded(channel->aborts[0]).selectSingleNode(u"/FDT/Abort/@communicationReference").text(),
              u"a'<b");
    EXPECT_EQ(channel->Answer(request, ScriptedChannel::Reply(1, u"01")), S_OK);
    FrameAborts(u"a'<b");
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);

    const auto firstSink = channel->sink;
    provider->Initialize(&dtm);
    Call connect(Reconnect);
    Settle();
    EXPECT_EQ(channel->sink, firstSink);
    provider->Terminate();
    EXPECT_EQ(connect.Join(), "568 1");
    EXPECT_EQ(channel->aborts.size(), 1U);
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);
}

TEST_F(ProviderTest, AReleaseWaitsForASlowDeviceButNotForASilentOne) {
    Connect();
    Call slow(Exchange);
    clock.Turn(Hour);
    provider->BeginRelease();
    clock.Turn(Grace - 1);
    channel->Answer(LastRequest(), ScriptedChannel::Reply(1, u"01"));
    EXPECT_EQ(slow.Join(), "ok");

    Call silent(Exchange);
    clock.Turn(Grace - 1);
    EXPECT_FALSE(silent.HasEnded());
    clock.Turn(1);
    EXPECT_TRUE(silent.HasEnded());
    EXPECT_EQ(silent.Join(), "568 1");

    const size_t sent = channel->requests.size();
    EXPECT_EQ(Outcome(Exchange), "568 1");
    EXPECT_EQ(Outcome(Disconnect), "568 1");
    EXPECT_EQ(channel->requests.size(), sent);
    hart.Abort();
    EXPECT_EQ(channel->aborts.size(), 1U);

    // The next session is patient again, until it is released in its turn.
    provider->Terminate();
    provider->Initialize(&dtm);
    Call connect(Reconnect);
    clock.Turn(Hour);
    EXPECT_FALSE(connect.HasEnded());
    provider->BeginRelease();
    EXPECT_EQ(connect.Join(), "568 1");
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);
}

TEST_F(ProviderTest, TheWaiterGetsItsAnswerWhenTheStateMoveFails) {
    AnswerAtOnce(ScriptedChannel::Connected());
    dtm.refused = DTMState::GoingOnline;
    EXPECT_EQ(Outcome(Reconnect), "518");
    EXPECT_THAT(channel->requests, IsEmpty());
    dtm.refused = DTMState::Online;
    EXPECT_EQ(Outcome(Reconnect), "578");
    ExpectStates(ConnectionState::Disconnected, DTMState::CommunicationSet);

    dtm.refused = DTMState::CommunicationSet;
    Connect();
    AnswerAtOnce(u"<FDT/>");
    EXPECT_EQ(Outcome(Disconnect), "ok");
}

TEST_F(ProviderTest, AnObserverMayWaitForTheThreadThatSentTheRequest) {
    const DWORD frame = GetCurrentThreadId();
    Event observing(Event::Reset::Manual);
    std::optional<Call> worker;
    dtm.observer = [&](DTMState state) {
        InvokeOn(frame, [&] {
            EXPECT_EQ(hart.IsConnected(), state == DTMState::Online);
            if (state == DTMState::Online) {
                observing.Set();
                worker->Join();
            }
        });
    };
    worker.emplace([&] {
        Reconnect();
        // If the exchange reached the frame first, the observer would run inside that call, which cannot end
        // while the observer waits. The core refuses such a wait.
        WaitForSingleObject(observing, INFINITE);
        Exchange();
    });
    const Request connect = LastRequest();
    AnswerAtOnce(ScriptedChannel::Reply(1, u"01"));
    channel->Answer(connect, ScriptedChannel::Connected());
    EXPECT_TRUE(worker->HasEnded());
    EXPECT_EQ(reply, u"01");
}

TEST_F(ProviderTest, AnObserverMayWaitForTheRelease) {
    Connect();
    const DWORD frame = GetCurrentThreadId();
    dtm.observer = [&](DTMState) { InvokeOn(frame, [this] { Outcome([this] { provider->Terminate(); }); }); };
    FrameAborts(u"ref-1");
    EXPECT_FALSE(provider->IsInitialized());
}

TEST_F(ProviderTest, TheSinkOutlivesTheProviderForAsLongAsTheFrameKeepsIt) {
    Connect();
    std::atomic<DWORD> eventsThread = 0;
    Event resume(Event::Reset::Manual);
    dtm.observer = [&](DTMState) {
        eventsThread = GetCurrentThreadId();
        WaitForSingleObject(resume, INFINITE);
    };
    Call abort([this] { FrameAborts(u"ref-1"); });
    Settle();
    Call destruction([this] { provider.reset(); });
    clock.Turn(Hour);
    EXPECT_FALSE(destruction.HasEnded());
    resume.Set();
    destruction.Join();
    abort.Join();

    clock.Turn(Hour);
    EXPECT_EQ(channel->Answer(channel->requests.front(), ScriptedChannel::Connected()), S_OK);
    EXPECT_TRUE(InvokeOn(eventsThread, [] {}));
    channel->sink = {};
    Settle();
    EXPECT_FALSE(InvokeOn(eventsThread, [] {}));
}

TEST_F(ProviderTest, WithoutASinkNoConnectIsSentUntilANewThreadRuns) {
    // Cookies are handed out in order, and the sink's was the last.
    const DWORD next = GetGIT().RegisterInterface<IFdtCommunication>(channel.Get());
    GetGIT().RevokeInterface(next);
    GetGIT().RevokeInterface(next - 1);
    EXPECT_EQ(Outcome(Reconnect), "542");
    EXPECT_THAT(dtm.TakeTold(), IsEmpty());

    provider->Initialize(&dtm);
    Connect();
}

TEST_F(ProviderTest, AnswersAbortsAndTerminationsMayRace) {
    const ServingThread line;
    const ServingThread saboteur;
    unsigned requests = 0;
    channel->onRequest = [&](const Request& request) {
        // The device returns the bytes that it is sent.
        const IXMLDOMNode bytes = Loaded(request.document).selectSingleNode(u"//@byteArray");
        const Bstr response(bytes ? ScriptedChannel::Reply(1, bytes.text()) : ScriptedChannel::Connected());
        PostCall(line.Id(), [sink = channel->sink, id = Bstr(request.invokeId), response] {
            sink->OnTransactionResponse(id.Get(), response.Get());
            sink->OnTransactionResponse(id.Get(), response.Get());
        });
        if (++requests % 7 == 0)
            PostCall(saboteur.Id(), [sink = channel->sink] { sink->OnAbort(Bstr(u"ref-1").Get()); });
        if (requests % 11 == 0)
            PostCall(saboteur.Id(), [this] {
                provider->Terminate();
                provider->Initialize(&dtm);
            });
    };
    unsigned answered = 0;
    Outcome([&] {
        for (uint32_t number = 1000; answered < 200; ++number) {
            const std::u16string bytes = CConversions::uint_to_string(number);
            const CBaseException error = KeepError([&] {
                if (!hart.IsConnected())
                    hart.Reconnect();
                EXPECT_EQ(hart.DataExchange(1, bytes, status), bytes);
            });
            answered += error.IsSet() ? 0 : 1;
        }
    });
    Settle();
    EXPECT_EQ(dtm.state == DTMState::Online, !provider->GetCommunicationReference().empty());
}

} // namespace
