#include "dtm/DeviceModel/commands/CommandAssembler.h"
#include "dtm/DeviceModel/commands/CommandDataAssembler.h"
#include "dtm/DeviceModel/commands/CommandDataDisassembler.h"
#include "dtm/base/Conversions.h"
#include "platform/text/Utf.h"
#include "tests/support/Notified.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SmallDataSet.h"

#include <gmock/gmock.h>

namespace {

using Item = CTransactionItem;
using Items = std::vector<Item>;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr CIndexSpecification BySelector[] = {{SmallDataSet::Selector, true}};
const Item Selected = Item::IndexedElement(SmallDataSet::Variables, BySelector);

struct CommandDataTest : testing::Test {
    CommandDataTest() { data.memory.SetNotificationSink(&base); }

    std::string Assemble(const Items& items) {
        return ToUtf8(CConversions::to_hex_string(CCommandDataAssembler(data.memory).AssembleRequest(items)));
    }
    void Disassemble(Items items, std::u16string_view reply) {
        CCommandDataDisassembler(data.memory, nullptr).DisassembleResponse(items, reply);
    }

    RecordingDTMBase base;
    RecordingCommonServices commonServices;
    SmallDataSet data{commonServices};
};

TEST_F(CommandDataTest, RequestCarriesNumbersMostSignificantByteFirst) {
    data.Value(data.Count).SetUInt16(0x1234);
    data.Value(data.Gain).SetFloat(1.0F);
    data.Value(data.Unit).SetUInt16(0x0102);
    data.Value(data.Text).SetValueFromString(u"AB");
    data.memory.SetRawValue(data.Day, std::to_array<uint8_t>({3, 4, 108}).data());

    EXPECT_EQ(Assemble({Item::Parameter(data.Count), Item::Constant(5), Item::Parameter(data.Gain)}),
              "1234053F800000");
    EXPECT_EQ(Assemble({Item::Parameter(data.Unit), Item::Parameter(data.Day), Item::Parameter(data.Text)}),
              "010203046C4142");
    EXPECT_EQ(Assemble({}), "");
}

TEST_F(CommandDataTest, MaskedItemsShareBytesUntilSomethingElseFollows) {
    data.Value(data.LowBits).SetUInt8(0x0B);
    data.Value(data.HighBits).SetUInt8(0x0C);
    const auto low = [&](uint32_t mask) { return Item::Parameter(data.LowBits, mask); };
    const auto high = [&](uint32_t mask) { return Item::Parameter(data.HighBits, mask); };

    struct Case {
        Items items;
        std::string bytes;
    };
    for (const Case& example : {
             Case{{low(0x0F), high(0xF0)}, "CB"},
             Case{{low(0x0F00), high(0x0F)}, "0B0C"},
             Case{{high(0x0F), low(0x0F00)}, "0C0B00"},
             Case{{low(0x0F), Item::Constant(1), high(0x0F)}, "0B010C"},
             Case{{low(0x0F), Item::Parameter(data.Status), high(0x0F)}, "0B000C"},
             Case{{low(0xF0000000), high(0x0F)}, "B000000C"},
         }) {
        EXPECT_EQ(Assemble(example.items), example.bytes);

        data.Value(data.LowBits).SetUInt8(0);
        data.Value(data.HighBits).SetUInt8(0);
        Disassemble(example.items, FromUtf8(example.bytes));
        EXPECT_EQ(data.Value(data.LowBits).GetUInt8(), 0x0B) << example.bytes;
        EXPECT_EQ(data.Value(data.HighBits).GetUInt8(), 0x0C) << example.bytes;
    }
}

TEST_F(CommandDataTest, ReplyFillsBothBuffersAndNotifiesOfChanges) {
    data.memory.CreateEditBuffer();
    data[data.Count].SetAvailable(false);
    Items items{Item::Parameter(data.Count), Item::Constant(254), Item::Parameter(data.Day),
                Item::Parameter(data.Gain)};
    CCommandDataDisassembler(data.memory, nullptr)
        .DisassembleResponse(items, u"1234"
                                    u"07"
                                    u"03046C"
                                    u"00000000");

    EXPECT_EQ(data.Value(data.Count).GetUInt16(), 0x1234);
    EXPECT_TRUE(data.Value(data.Count).IsUnchanged());
    EXPECT_TRUE(data[data.Count].IsAvailable());
    EXPECT_EQ(data.Value(data.Day).GetYear(), 2008);
    EXPECT_EQ(items[1].GetConstant(), 7) << "the byte that the device sent";
    EXPECT_THAT(base.told, ElementsAre(Notified(ParameterReceived, "1"), Notified(ParameterReceived, "6")));
}

TEST_F(CommandDataTest, FirstBytesOfAReplyDecideWhereTheNextOnesGo) {
    Disassemble({Item::Parameter(data.Selector), Selected}, u"01AA");
    EXPECT_EQ(data.Value(data.Second).GetUInt8(), 0xAA);
    Disassemble({Item::Parameter(data.Selector), Selected}, u"00BBCC");
    EXPECT_EQ(data.Value(data.First).GetUInt16(), 0xBBCC);
    EXPECT_EQ(data.Value(data.Second).GetUInt8(), 0xAA);
    EXPECT_EQ(Assemble({Item::Parameter(data.Selector), Selected}), "00BBCC");

    data.memory.CreateEditBuffer();
    data.Value(data.Selector).SetUInt8(1);
    EXPECT_EQ(Assemble({Item::Parameter(data.Selector), Selected}), "00BBCC") << "the edit is not applied";
    Disassemble({Item::Parameter(data.Selector), Selected}, u"001234");
    EXPECT_EQ(data.Value(data.First).GetUInt16(), 0x1234);
}

TEST_F(CommandDataTest, ARefusalLeavesWhatTheReplyWouldHaveBroughtUnavailable) {
    const Item items[] = {Item::Parameter(data.Count), Selected, Item::Parameter(data.Gain)};
    CHARTCommand command(54);
    command.SetItems(0, {}, items);
    CCommandAssembler assembler(nullptr, commonServices, data.container);
    assembler.AddCommand(std::move(command));

    data.Value(data.Selector).SetUInt8(7);
    assembler.MarkReplyUnavailable({54, 0});
    EXPECT_THAT(base.TakeTold(),
                ElementsAre(Notified(ParameterReceived, "1"), Notified(ParameterReceived, "2")))
        << "there is no variable 7";
    data.Value(data.Selector).SetUInt8(1);
    assembler.MarkReplyUnavailable({54, 0});
    EXPECT_FALSE(data[data.Second].IsAvailable());
}

TEST_F(CommandDataTest, ParametersBeyondTheEndOfAReplyBecomeUnavailableAndKeepTheirValue) {
    data.Value(data.Gain).SetFloat(2.5F);
    data.Value(data.LowBits).SetUInt8(7);
    base.told.clear();

    Disassemble({Item::Parameter(data.Count), Item::Parameter(data.Gain), Item::Parameter(data.HighBits),
                 Item::Parameter(data.LowBits, 0x0F)},
                u"0102"
                u"402000");

    EXPECT_EQ(data.Value(data.Count).GetUInt16(), 0x0102);
    EXPECT_EQ(data.Value(data.Gain).GetFloat(), 2.5F);
    EXPECT_EQ(data.Value(data.LowBits).GetUInt8(), 7);
    EXPECT_TRUE(data[data.Count].IsAvailable());
    for (const int32_t id : {data.Gain, data.HighBits, data.LowBits})
        EXPECT_FALSE(data[id].IsAvailable()) << id;
    EXPECT_THAT(base.told, ElementsAre(Notified(ParameterReceived, "1"), Notified(ParameterReceived, "2"),
                                       Notified(ParameterReceived, "4"), Notified(ParameterReceived, "3")));
}

TEST_F(CommandDataTest, DecodingStopsAtAFaultInTheReplyOrTheTable) {
    const Item count = Item::Parameter(data.Count);
    EXPECT_ANY_THROW(Disassemble({count, Item::Parameter(99)}, u"010203"));
    EXPECT_ANY_THROW(Disassemble({count, Item::IndexedElement(99, BySelector)}, u"010203"));
    EXPECT_ANY_THROW(Disassemble({count}, u"01x2"));
    EXPECT_EQ(data.Value(data.Count).GetUInt16(), 0);

    EXPECT_THROW(Disassemble({count, Item::Constant(0)}, u"0102"), std::runtime_error);
    EXPECT_EQ(data.Value(data.Count).GetUInt16(), 0x0102);
    EXPECT_ANY_THROW(Assemble({Item::Parameter(99)}));
}

} // namespace
