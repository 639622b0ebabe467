#include "dtm/DeviceModel/exchange/HARTCommunicationService.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/base/CatchOrder.h"
#include "platform/threads/Clock.h"
#include "platform/threads/Wait.h"
#include "tests/support/Notified.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/SmallDataSet.h"

#include <gmock/gmock.h>

#include <functional>
#include <optional>

namespace {

using Item = CTransactionItem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr uint8_t Busy = HartStatus::Busy;

constexpr CHARTResponseCode Codes[] = {
    {0, ResponseCodeType::Success, u"no_command_specific_errors"},
    {3, ResponseCodeType::DataEntryError, u"passed_parameter_too_large"},
    {8, ResponseCodeType::MiscellaneousWarning, u"update_failure"},
    {32, ResponseCodeType::ModeError, u"Device Busy"},
};

/// Command 1 reads count and gain, 44 writes count, 54 reads the variable that the selector names, 48 reads
/// the unit.
struct HARTCommunicationServiceTest : testing::Test {
    HARTCommunicationServiceTest() {
        data.memory.SetNotificationSink(&base);
        data.memory.CreateEditBuffer();

        const Item count = Item::Parameter(data.Count);
        AddCommand(1, {}, {count, Item::Parameter(data.Gain)});
        AddCommand(44, {count}, {count});
        AddCommand(48, {}, {Item::Parameter(data.Unit)});
        static constexpr CIndexSpecification bySelector[] = {{SmallDataSet::Selector, true}};
        const Item selector = Item::Parameter(data.Selector);
        AddCommand(54, {selector}, {selector, Item::IndexedElement(data.Variables, bySelector)});

        CCommandSelector& commands = service.GetCommandSelector();
        commands.AddCommand(data.Count, 1, 0, CommandAccess::Read);
        commands.AddCommand(data.Count, 44, 0, CommandAccess::Write);
        commands.AddCommand(data.Gain, 1, 0, CommandAccess::Read);
        CCommandIdentifier second(54, 0);
        second.AddRequestItem(data.Selector, 0);
        second.AddRequestItem(data.Selector, 1);
        commands.AddCommandIdentifier(data.Second, second, CommandAccess::Read);
    }

    void AddCommand(uint8_t number, std::initializer_list<Item> request,
                    std::initializer_list<Item> response) {
        CHARTCommand command(number, Codes);
        command.SetItems(0, request, response);
        service.GetCommandAssembler()->AddCommand(std::move(command));
    }

    /// Nothing when it succeeds.
    static std::optional<ErrorCode> FailureOf(const std::function<void()>& operation) {
        const CBaseException error = KeepError(operation);
        return error.IsSet() ? std::optional(error.GetErrorCode()) : std::nullopt;
    }

    RecordingDTMBase base;
    RecordingCommonServices commonServices;
    SmallDataSet data{commonServices};
    ScriptedHartAccess device;
    const CBaseLibraryInterfaces interfaces = base.Interfaces(&device);
    CHARTCommunicationService service{interfaces, commonServices, data.container};
};

const std::string CommunicationBegins = Notified(DTMInfoChanged, "<DTMInfo isCommunicating='1' />");
const std::string CommunicationEnds = Notified(DTMInfoChanged, "<DTMInfo isCommunicating='0' />");

TEST_F(HARTCommunicationServiceTest, ReadsAParameterWithAllThatItsCommandCarries) {
    device.Expect(1).Reply("1234 3F800000").DeviceStatus(0x40);
    base.whenNotified = [&] {
        EXPECT_FALSE(device.IsOwned()) << "the device is kept while its reply is stored";
    };
    service.ReadParameter(data.Count, WhenHidden::Skip);

    EXPECT_EQ(data.Value(data.Count).GetUInt16(), 0x1234);
    EXPECT_EQ(data.Value(data.Gain).GetFloat(), 1.0F);
    EXPECT_EQ(data.Value(data.Status).GetUInt8(), 0x40);
    EXPECT_EQ(device.OwnershipTimeout(), 10000U);
    EXPECT_THAT(base.told,
                ElementsAre(CommunicationBegins, Notified(ParameterReceived, "0"),
                            Notified(ParameterReceived, "1"), Notified(ParameterReceived, "2"),
                            CommunicationEnds,
                            Notified(ResponseCodeReceived,
                                     "<ResponseCodeInfo commandNumber=\"1\" commandTransaction=\"0\" "
                                     "responseCode=\"0\" responseCodeType=\"0\" "
                                     "responseCodeDescription=\"##no_command_specific_errors\" "
                                     "responseCodeHelp=\"\"/>")));
    EXPECT_THAT(commonServices.log, IsEmpty());
}

TEST_F(HARTCommunicationServiceTest, WritesWhatWasEdited) {
    data.Value(data.Count).SetUInt16(7);
    device.Expect(44, "0007").Reply("0007");
    service.WriteParameter(data.Count, Dependents::Leave);
    EXPECT_FALSE(data.memory.EditBufferDiffers());
    EXPECT_THAT(base.TakeTold("modified"), ElementsAre("modified in device"));
}

TEST_F(HARTCommunicationServiceTest, ReportsEveryKindOfResponseCode) {
    struct Case {
        std::string answer;
        std::function<void(ScriptedHartAccess::Exchange&)> set;
        std::optional<ErrorCode> readFailure = {};
        std::optional<ErrorCode> writeFailure = {};
        std::vector<std::string> errors = {};
        bool dialog = false;
    };
    using Exchange = ScriptedHartAccess::Exchange;
    const Case cases[] = {
        {.answer = "refusal",
         .set = [](Exchange& exchange) { exchange.ResponseCode(3); },
         .writeFailure = ErrorCode::RequestDenied,
         .dialog = true},
        {.answer = "warning", .set = [](Exchange& exchange) { exchange.ResponseCode(8); }},
        {.answer = "undefined code",
         .set = [](Exchange& exchange) { exchange.ResponseCode(9); },
         .writeFailure = ErrorCode::RequestDenied,
         .errors = {"error: No response code defined for Command 44 Transaction 0. Command response was: 9"}},
        {.answer = "communication error",
         .set = [](Exchange& exchange) { exchange.CommunicationStatus(0x82); },
         .readFailure = ErrorCode::FdtCommunication,
         .writeFailure = ErrorCode::FdtCommunication,
         .errors = {"error: Communication status: 2"}},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.answer);
        example.set(device.Expect(1));
        EXPECT_EQ(FailureOf([&] { service.ExecuteReadCommand({1, 0}); }), example.readFailure);
        EXPECT_FALSE(data[data.Count].IsAvailable());

        base.told.clear();
        example.set(device.Expect(44, "0000"));
        EXPECT_EQ(FailureOf([&] { service.ExecuteWriteCommand({44, 0}); }), example.writeFailure);
        const auto told = base.told;
        EXPECT_THAT(base.TakeTold("error"), testing::ElementsAreArray(example.errors));
        EXPECT_EQ(std::ranges::count_if(told, [](auto& entry) { return entry.starts_with("dialog"); }),
                  example.dialog);
        EXPECT_THAT(told, testing::Not(testing::Contains("modified in device")));
    }
}

TEST_F(HARTCommunicationServiceTest, RepeatsACommandWhileTheDeviceIsBusy) {
    device.Expect(1).ResponseCode(Busy);
    device.Expect(1).ResponseCode(Busy);
    device.Expect(1).Reply("0001 00000000").DeviceStatus(HartStatus::MoreStatusAvailable);
    device.Expect(48).Reply("0005").DeviceStatus(HartStatus::MoreStatusAvailable);
    const TestClock clock;
    service.ReadParameter(data.Count, WhenHidden::Skip);

    EXPECT_TRUE(data[data.Count].IsAvailable());
    EXPECT_EQ(data.Value(data.Unit).GetUInt16(), 5);
    EXPECT_THAT(base.TakeTold(Notified(ResponseCodeReceived)),
                ElementsAre(HasSubstr("Number=\"48\""), HasSubstr("Number=\"1\"")));
    const std::string busy =
        "1 HART Command 1, Transaction 0 failed because the device is busy. Retry to communicate.|";
    EXPECT_THAT(
        commonServices.log,
        ElementsAre(busy, busy, "1 HART Command 1, Transaction 0: Retry of communication successful.|"));
}

TEST_F(HARTCommunicationServiceTest, GivesUpOnADeviceThatStaysBusy) {
    for (int i = 0; i < 12; ++i)
        device.Expect(1).ResponseCode(Busy);
    const TestClock clock;
    const DWORD start = GetTickCount();
    EXPECT_EQ(FailureOf([&] { service.ExecuteReadCommand({1, 0}); }), ErrorCode::RequestDenied);
    EXPECT_EQ(GetTickCount() - start, 11U * 200);
    EXPECT_THAT(base.TakeTold("error"),
                ElementsAre("error: HART Command 1, Transaction 0 failed because the device is busy. "
                            "Communication retries have been NOT successful."));
}

TEST_F(HARTCommunicationServiceTest, AFailingStatusCommandHidesNoRefusal) {
    device.Expect(44, "0000").ResponseCode(3).DeviceStatus(HartStatus::MoreStatusAvailable);
    device.Expect(48).Fail(ErrorCode::NoResponse);
    EXPECT_EQ(FailureOf([&] { service.WriteParameter(data.Count, Dependents::Leave); }),
              ErrorCode::RequestDenied);
    EXPECT_THAT(base.told, testing::Contains(HasSubstr("dialog")));
}

TEST_F(HARTCommunicationServiceTest, ReportsAFailedExchangeAndEndsTheCommunication) {
    struct Case {
        ErrorCode error;
        std::function<void()> prepare;
    };
    const Case cases[] = {
        {ErrorCode::NoResponse, [&] { device.Expect(1).Fail(ErrorCode::NoResponse); }},
        {ErrorCode::StandardException, [&] { device.Expect(1).Reply("0"); }},
        {ErrorCode::NotSpecified, [&] { device.refuseOwnership = true; }},
    };
    for (const Case& example : cases) {
        example.prepare();
        EXPECT_EQ(FailureOf([&] { service.ReadParameter(data.Count, WhenHidden::Skip); }), example.error);
        auto told = base.TakeTold();
        std::erase_if(
            told, [](const std::string& entry) { return entry.starts_with(Notified(ParameterReceived)); });
        EXPECT_THAT(told, ElementsAre(CommunicationBegins, "error: Error during communication with device!",
                                      CommunicationEnds, Notified(ParameterReadFailed),
                                      "error: ##COMMUNICATION_SERVICE_ERROR_READING_PARAM"));
    }
}

TEST_F(HARTCommunicationServiceTest, ConnectsAgainWhenTheConnectionIsGone) {
    device.connected = false;
    device.Expect(1).Reply("0001 00000000");
    service.ReadParameter(data.Count, WhenHidden::Skip);
    EXPECT_EQ(device.CountReconnects(), 1);
}

TEST_F(HARTCommunicationServiceTest, WithoutHartAccessNothingSucceeds) {
    const CBaseLibraryInterfaces withoutAccess = base.Interfaces(nullptr);
    CHARTCommunicationService alone(withoutAccess, commonServices, data.container);
    EXPECT_EQ(FailureOf([&] { alone.ExecuteCommand({1, 0}); }), ErrorCode::NotInitialized);
}

TEST_F(HARTCommunicationServiceTest, SetsWhichVariableACommonCommandMeans) {
    device.Expect(54, "01").Reply("01 2A");
    service.ReadParameter(data.Second, WhenHidden::Skip);
    EXPECT_EQ(data.Value(data.Second).GetUInt8(), 0x2A);
}

TEST_F(HARTCommunicationServiceTest, ARawCommandIsOneExchangeAndNoReport) {
    HartStatus status;
    device.Expect(1).ResponseCode(Busy).DeviceStatus(HartStatus::MoreStatusAvailable);
    EXPECT_EQ(service.ExecuteRawCommand({1, 0}, status), u"");
    EXPECT_TRUE(status.IsBusy());
    EXPECT_EQ(device.OwnershipTimeout(), 5000U);
    EXPECT_THAT(base.TakeTold(),
                ElementsAre(CommunicationBegins, Notified(ParameterReceived, "0"), CommunicationEnds));

    device.Expect(1).Fail(ErrorCode::NoResponse);
    EXPECT_EQ(FailureOf([&] { service.ExecuteRawCommand({1, 0}, status); }), ErrorCode::NotSpecified);
    EXPECT_THAT(base.TakeTold("error"), ElementsAre("error: Error during communication with synchronizer!"));
}

TEST_F(HARTCommunicationServiceTest, ExecutesACommandGivenAsADocument) {
    CommunicationRequest request(CommunicationRequest::Type::ExecuteCommand, 0);
    request.commandIdentifier = u"<CommandIdentifier commandNumber='48' commandTransaction='0'/>";
    device.Expect(48).Reply("0003");
    service.HandleCommunicationRequest(&request);
    EXPECT_EQ(data.Value(data.Unit).GetUInt16(), 3);

    request.commandIdentifier = u"<Other/>";
    EXPECT_EQ(FailureOf([&] { service.HandleCommunicationRequest(&request); }), ErrorCode::ElementNotFound);
    service.HandleCommunicationRequest(nullptr);
    EXPECT_EQ(FailureOf([&] { service.ExecuteCommand({256 + 44, 0}); }), ErrorCode::InvalidArgument);
}

TEST_F(HARTCommunicationServiceTest, SkipsInaccessibleAndHiddenParameters) {
    data[data.Count].SetAccessMode(AccessMode::None);
    service.ReadParameter(data.Count, WhenHidden::Read);
    service.WriteParameter(data.Count, Dependents::Leave);
    data[data.Gain].SetVisible(false);
    service.ReadParameter(data.Gain, WhenHidden::Skip);
    service.WriteParameter(data.Gain, Dependents::Leave);
    service.ReadParameter(data.Unit, WhenHidden::Skip);
    service.ReadParameter(99, WhenHidden::Read);
    EXPECT_EQ(device.CountExchanges(), 0);
    EXPECT_THAT(base.told, IsEmpty());

    EXPECT_ANY_THROW(service.ReadParameter(99, WhenHidden::Skip));
    EXPECT_ANY_THROW(service.WriteParameter(99, Dependents::Reread));
    EXPECT_THAT(base.TakeTold(), ElementsAre("error: ##COMMUNICATION_SERVICE_PARAM_NOT_EXIST",
                                             "error: ##COMMUNICATION_SERVICE_PARAM_NOT_EXIST"));
}

TEST_F(HARTCommunicationServiceTest, ReadsTheDependentsOfAWrittenParameterAgain) {
    data[data.Count].AddDependentParameter(data[data.Gain]);
    data[data.Count].AddDependentParameter(data[data.Second]);
    data[data.Gain].SetValueState(ValueState::SetByUser);
    device.Expect(44, "0000").Reply("0000");
    device.Expect(54, "01").Reply("01 2A");
    service.WriteParameter(data.Count, Dependents::Reread);
}

TEST_F(HARTCommunicationServiceTest, TheOptimizerKnowsWhatAReplyCovers) {
    ICommunicationOptimizer& optimizer = *service.GetCommunicationOptimizer();
    EXPECT_TRUE(optimizer.NeedsRead(data.Count));
    EXPECT_FALSE(optimizer.NeedsRead(data.Gain)) << "it comes with the same reply";
    optimizer.Erase(data.Count);
    EXPECT_TRUE(optimizer.NeedsRead(data.Gain));
    optimizer.ForgetReadCommand(data.Gain);
    EXPECT_TRUE(optimizer.NeedsRead(data.Count));
    EXPECT_TRUE(optimizer.NeedsRead(data.Second));
    EXPECT_TRUE(optimizer.NeedsRead(data.Second))
        << "where an indexed element goes is known only in the reply";
    EXPECT_FALSE(optimizer.NeedsRead(data.Unit)) << "there is no command";
}

TEST_F(HARTCommunicationServiceTest, OtherThreadsMayEditAskAndReplaceCommandsMeanwhile) {
    const Thread other([&] {
        ICommunicationOptimizer& optimizer = *service.GetCommunicationOptimizer();
        CCommandAssembler& assembler = *service.GetCommandAssembler();
        for (uint16_t i = 0; i < 500; ++i) {
            optimizer.NeedsRead(data.Count);
            optimizer.Clear();
            assembler.RemoveCommand(48);
            AddCommand(48, {}, {});
            const CDataSetLock lock(data.container);
            data.Value(data.Count).SetUInt16(i % 2 == 0 ? 0xFFFF : 0);
            data.memory.ApplyEditBuffer();
        }
    });
    for (int i = 0; i < 500; ++i) {
        EXPECT_THAT(service.GetCommandAssembler()->AssembleRequest({44, 0}),
                    testing::AnyOf(u"0000", u"FFFF"));
        service.GetCommunicationOptimizer()->Insert(data.Count);
        service.GetCommandAssembler()->MarkReplyUnavailable({48, 0});
    }
    WaitForSingleObject(other, INFINITE);
}

} // namespace
