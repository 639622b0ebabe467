#include "dtm/DeviceModel/commands/CommandIdentifierHelper.h"
#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/DeviceModel/commands/CommandStore.h"
#include "dtm/base/BaseException.h"
#include "tests/support/RecordingCommonServices.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

TEST(CommandTest, AutomaticTransactionNumbersAreNotMovedByExplicitOnes) {
    CHARTCommand command(48);
    EXPECT_NE(command.GetTransaction(0), nullptr);
    EXPECT_EQ(command.AddTransaction(), 1);
    EXPECT_EQ(command.AddTransaction(5), 5);
    EXPECT_EQ(command.AddTransaction(), 2);
    EXPECT_EQ(command.GetTransaction(3), nullptr);
    EXPECT_THROW(command.SetItems(3, {}, {}), CBaseException);
}

TEST(CommandTest, ATransactionsOwnResponseCodesComeFirst) {
    static constexpr CHARTResponseCode common[] = {{0, ResponseCodeType::Success, u"done"},
                                                   {8, ResponseCodeType::DataEntryWarning, u"nearest"}};
    static constexpr CHARTResponseCode own[] = {{8, ResponseCodeType::ProcessError, u"too_high"}};
    CHARTCommand command(35, common);
    command.GetTransaction(command.AddTransaction())->SetResponseCodes(own);

    EXPECT_EQ(command.GetResponseCode(0, 8)->description, u"nearest");
    EXPECT_EQ(command.GetResponseCode(1, 8)->description, u"too_high");
    EXPECT_EQ(command.GetResponseCode(1, 0)->description, u"done");
    EXPECT_EQ(command.GetResponseCode(1, 9), nullptr);
}

TEST(CommandStoreTest, KeepsTheFirstCommandOfANumberUntilItIsRemoved) {
    RecordingCommonServices services;
    CCommandStore store(services);
    for (const uint8_t number : {128, 0, 48})
        store.AddCommand(CHARTCommand(number));
    const auto first = store.GetCommand(48);
    store.AddCommand(CHARTCommand(48));
    EXPECT_EQ(store.GetCommand(48), first);
    EXPECT_EQ(services.GetLookupService().GetNameForID(30048), u"48");
    EXPECT_EQ(services.GetLookupService().GetIDForName(u"0"), 30000);
    store.AddCommand(CHARTCommand(30001));
    EXPECT_EQ(services.GetLookupService().GetIDForName(u"30001"), 30001);

    store.RemoveCommand(48);
    EXPECT_EQ(store.GetCommand(48), nullptr);
    EXPECT_EQ(first->GetNumber(), 48) << "whoever uses it may go on";
    EXPECT_EQ(store.GetCommand(128)->GetNumber(), 128);
}

TEST(CommandSelectorTest, TheFirstRegistrationIsUsed) {
    RecordingCommonServices services;
    CCommandSelector selector(services);
    selector.AddCommand(8, 2, 0, CommandAccess::Read);
    selector.AddCommand(7, 1, 0, CommandAccess::Read);
    CCommandIdentifier indexed(54, 0);
    indexed.AddRequestItem(92, 0);
    indexed.AddRequestItem(92, 1);
    indexed.AddResponseItem(93, 2);
    selector.AddCommandIdentifier(7, indexed, CommandAccess::Read);
    selector.AddCommand(7, 3, 1, CommandAccess::Read);

    EXPECT_EQ(selector.GetCommandIdentifierForParameter(7, CommandAccess::Read).GetCommandNumber(), 1);
    const auto all = selector.GetCommandIdentifiersForParameter(7, CommandAccess::Read);
    ASSERT_EQ(all.size(), 3U);
    EXPECT_EQ(all[1].GetCommandNumber(), 54);
    ASSERT_EQ(all[1].GetRequestItems().size(), 2U);
    EXPECT_EQ(all[1].GetRequestItems()[1].value, 1);
    EXPECT_EQ(all[1].GetResponseItems().at(0).parameterId, 93);
    EXPECT_EQ(all[2].GetTransactionNumber(), 1);
}

TEST(CommandSelectorTest, AParameterWithoutACommandIsLoggedAndRefused) {
    RecordingCommonServices services;
    CCommandSelector selector(services);
    selector.AddCommand(7, 44, 0, CommandAccess::Write);

    EXPECT_FALSE(selector.HasReadCommand(7));
    EXPECT_THROW(selector.GetCommandIdentifierForParameter(7, CommandAccess::Read), CBaseException);
    EXPECT_THROW(selector.GetCommandIdentifiersForParameter(8, CommandAccess::Write), std::runtime_error);
    EXPECT_THAT(services.log, ElementsAre("0 No command to read parameter with ID 7|",
                                          "0 No commands to write parameter with ID 8|"));
}

TEST(CommandIdentifierHelperTest, TakesOnlyAWholeCommandIdentifier) {
    const CCommandIdentifier identifier =
        CCommandIdentifierHelper::Parse(u"<CommandIdentifier commandNumber='42' commandTransaction='1'/>");
    EXPECT_EQ(identifier.GetCommandNumber(), 42);
    EXPECT_EQ(identifier.GetTransactionNumber(), 1);

    for (const std::u16string_view text :
         {u"<CommandIdentifier commandNumber='256' commandTransaction='0'/>", u"<Other commandNumber='42'/>",
          u"<CommandIdentifier commandTransaction='0'/>", u"no XML", u""})
        EXPECT_ANY_THROW(CCommandIdentifierHelper::Parse(text));
}

} // namespace
