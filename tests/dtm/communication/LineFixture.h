// A provider and its HART access between a scripted channel, on the test's thread, and worker threads.
#pragma once

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/communication/CommunicationProvider.h"
#include "dtm/communication/HART/HartAccessSynchron.h"
#include "platform/com/Apartment.h"
#include "tests/support/DtmStatusDouble.h"
#include "tests/support/FdtInterfacesDouble.h"
#include "tests/support/ScriptedChannel.h"

#include <gmock/gmock.h>

/// Tells its observer of the state changes only when it is asked to deliver them.
struct ObservedDtm : DtmStatusDouble, FdtInterfacesDouble {
    std::function<void(DTMState)> observer = [](DTMState) {};
    std::atomic<DTMState> refused = DTMState::Up;

    void StoreState(DTMState next, std::u16string_view reason) override {
        if (next == refused)
            throw CBaseException(ErrorCode::InvalidStateTransition);
        DtmStatusDouble::StoreState(next, reason);
        m_undelivered = next;
    }
    void DeliverStateChanges() override {
        if (const DTMState next = m_undelivered.exchange(DTMState::Up); next != DTMState::Up)
            observer(next);
    }

private:
    std::atomic<DTMState> m_undelivered = DTMState::Up;
};

/// A call on a thread of its own.
class Call {
public:
    explicit Call(std::function<void()> body)
        : m_thread([this, body = std::move(body)] { m_error = KeepError(body); }) {}
    ~Call() { Join(); }

    bool HasEnded() const { return WaitForSingleObject(m_thread, 0) == WAIT_OBJECT_0; }
    /// Serves the call until it ends; "ok", or the number of its error and the description.
    std::string Join() {
        WaitPumpingMessages(m_thread, INFINITE);
        if (!m_error.IsSet())
            return "ok";
        const std::u16string& description = m_error.GetDescription();
        return std::to_string(static_cast<int>(m_error.GetErrorCode())) +
               (description.empty() ? "" : " " + ToUtf8(description));
    }

private:
    CBaseException m_error;
    Thread m_thread;
};

struct LineFixture : testing::Test {
    using Kind = ScriptedChannel::Kind;
    using Request = ScriptedChannel::Request;

    static constexpr std::u16string_view Failed =
        u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
        u"<fdt:CommunicationError communicationError='timeout' tag='PT-1'/></FDT>";

    LineFixture() {
        GetXMLLoader().AddSchemas(u".\\platform\\fdt\\schemas");
        dtm.state = DTMState::CommunicationSet;
        dtm.SetCommunication(channel.Get());
        provider->Initialize(&dtm);
        provider->GetResponseQueue().SetPumpMessages(true);
        hart.SetProvider(provider.get());
        hart.SetConnectionParameters(u"PT-1", 0, u"system-1");
    }
    ~LineFixture() override {
        provider.reset();
        channel->sink = {};
        Settle();
    }

    static std::string Outcome(std::function<void()> body) { return Call(std::move(body)).Join(); }
    /// Until every other thread waits.
    void Settle() { clock.Turn(0); }

    /// Every request gets this answer from inside its own call.
    void AnswerAtOnce(std::u16string_view response) {
        channel->onRequest = [this, text = std::u16string(response)](const Request& request) {
            channel->Answer(request, text);
        };
    }
    void AnswerNever() {
        channel->onRequest = [](const Request&) {};
    }
    Request LastRequest() {
        Settle();
        return channel->requests.back();
    }

    /// Leaves a channel that does not answer, and nothing told.
    void Connect(const std::u16string& reference = u"ref-1") {
        AnswerAtOnce(ScriptedChannel::Connected(reference));
        ASSERT_EQ(Outcome(Reconnect), "ok");
        AnswerNever();
        dtm.TakeTold();
    }

    TestClock clock;
    ComScope apartment;
    ComPtr<ScriptedChannel> channel = MakeObject<ScriptedChannel>();
    ObservedDtm dtm;
    std::unique_ptr<CCommunicationProvider> provider = std::make_unique<CCommunicationProvider>();
    CHartAccessSynchron hart;

    std::u16string reply;
    HartStatus status;
    const std::function<void()> Reconnect = [this] { hart.Reconnect(); };
    const std::function<void()> Disconnect = [this] { hart.Disconnect(); };
    const std::function<void()> Exchange = [this] { reply = hart.DataExchange(1, u"", status); };
};
