#include "frame/host/Documents.h"
#include "platform/fdt/HartProtocol.h"
#include "platform/threads/Clock.h"
#include "tests/support/TestFrame.h"

#include <gmock/gmock.h>

namespace {

using Host::ValueOf;

struct Sink final : ComObject<IFdtCommunicationEvents> {
    std::vector<IXMLDOMDocument2> answers;
    std::u16string aborted;

    HRESULT OnAbort(BSTR reference) override {
        aborted = TextOf(reference);
        return S_OK;
    }
    HRESULT OnConnectResponse(BSTR, BSTR response) override {
        answers.push_back(Host::Parse(TextOf(response)));
        return S_OK;
    }
    HRESULT OnDisconnectResponse(BSTR id, BSTR response) override { return OnConnectResponse(id, response); }
    HRESULT OnTransactionResponse(BSTR id, BSTR response) override { return OnConnectResponse(id, response); }
};

class HartChannelTest : public testing::Test {
protected:
    HartChannelTest() {
        Connect();
        reference = ValueOf(sink->answers.at(0), u"//@communicationReference");
        sink->answers.clear();
    }

    void Connect() {
        const Bstr request =
            Document(u"<ConnectRequest fdt:tag='T'><ShortAddress shortAddress='0'/></ConnectRequest>");
        VARIANT_BOOL accepted = VARIANT_FALSE;
        channel.ConnectRequest(sink.Get(), nullptr, Bstr(HartProtocolId).Get(), request.Get(), &accepted);
        PumpMessages();
    }

    static Bstr Document(const std::u16string& content) {
        return Bstr(u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' "
                    u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>" +
                    content + u"</FDT>");
    }

    bool AskForIdentity() {
        const Bstr request =
            Document(u"<DataExchangeRequest commandNumber='0' communicationReference='" + reference + u"'/>");
        VARIANT_BOOL accepted = VARIANT_FALSE;
        channel.TransactionRequest(nullptr, request.Get(), &accepted);
        return accepted == VARIANT_TRUE;
    }

    TestClock clock;
    TestFrame plant;
    Host::HartChannel& channel = plant.frame.Channel();
    ComPtr<Sink> sink = MakeObject<Sink>();
    std::u16string reference;
};

} // namespace

TEST_F(HartChannelTest, AnswersLaterInOrderAndAsSlowlyAsTheLine) {
    channel.SetSpeed(Host::LineSpeed::Bits1200);
    ASSERT_TRUE(AskForIdentity() && AskForIdentity());
    clock.Turn(300);
    EXPECT_TRUE(sink->answers.empty());
    clock.Turn(200);
    ASSERT_EQ(sink->answers.size(), 1U);
    EXPECT_TRUE(ValueOf(sink->answers[0], u"//@byteArray").starts_with(u"FE142E"));
    clock.Turn(500);
    EXPECT_EQ(sink->answers.size(), 2U);
}

TEST_F(HartChannelTest, TellsTheFaultsOfTheLineAsAHartMasterDoes) {
    using Simulation::Fault;
    const struct {
        Fault fault;
        std::u16string_view pattern, value;
    } cases[] = {
        {Fault::NoReply, u"//@communicationError", u"timeout"},
        {Fault::WrongCommand, u"//@communicationError", u"timeout"},
        {Fault::Busy, u"//CommandResponse/@value", u"32"},
        {Fault::CommunicationError, u"//CommunicationStatus/@value", u"136"},
    };
    for (const auto& example : cases) {
        plant.line.Inject(example.fault);
        AskForIdentity();
        PumpMessages();
        EXPECT_EQ(ValueOf(sink->answers.back(), example.pattern), example.value);
        EXPECT_EQ(channel.IsAnswered(), example.fault == Fault::Busy);
    }

    plant.line.Inject(Fault::LinkLost);
    AskForIdentity();
    PumpMessages();
    EXPECT_EQ(sink->aborted, reference);
    EXPECT_FALSE(AskForIdentity());
}

TEST_F(HartChannelTest, DoesNotConfirmAConnectionThatWasAbortedMeanwhile) {
    channel.AbortConnection();
    channel.SetSpeed(Host::LineSpeed::Bits1200);
    Connect();
    channel.AbortConnection();
    clock.Turn(1000);
    ASSERT_EQ(sink->answers.size(), 1U);
    EXPECT_EQ(ValueOf(sink->answers[0], u"//@communicationError"), u"noConnection");
}
