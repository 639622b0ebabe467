#include "dtm/documents/FdtTexts.h"

#include <gtest/gtest.h>

namespace {
/// As codes arrive that no enumeration has.
template <class Number>
Number Code(int32_t code) {
    return static_cast<Number>(code);
}
} // namespace

TEST(FdtTexts, NameEachNumberAndFallBackForOthers) {
    EXPECT_EQ(CommunicationErrorToString(CommunicationError::SequenceTimeExpired), u"sequenceTimeExpired");
    EXPECT_EQ(CommunicationErrorToString(CommunicationError::DtmSpecific), u"dtmSpecific");
    EXPECT_EQ(CommunicationErrorToString(Code<CommunicationError>(0)), u"");
    EXPECT_EQ(CommunicationErrorToString(Code<CommunicationError>(12)), u"");
    EXPECT_EQ(MessageTypeToString(Code<MessageType>(7)), u"messageInformation");
    EXPECT_EQ(ButtonsToString(Buttons::YesNoCancel), u"buttonsYesNoCancel");
    EXPECT_EQ(ButtonsToString(Code<Buttons>(9)), u"buttonsOk");
    EXPECT_EQ(ButtonToString(Button::Abort), u"buttonAbort");
    EXPECT_EQ(ButtonToString(Button::No), u"buttonNo");
    EXPECT_EQ(ButtonToString(Code<Button>(-1)), u"");
    EXPECT_EQ(ButtonToString(Code<Button>(7)), u"");
    EXPECT_EQ(OperationPhaseToString(Code<OperationPhase>(5)), u"notSupported");
    EXPECT_EQ(UserLevelToString(Code<UserLevel>(-1)), u"observer");
    EXPECT_EQ(DataSetStateToString(Code<DataSetState>(4)), u"default");
    EXPECT_EQ(FdtVersionToString(FdtVersion::Fdt_1_2_1), u"Fdt 1.2.1");
    EXPECT_EQ(FdtVersionToString(Code<FdtVersion>(2)), u"Fdt 1.2");
    EXPECT_EQ(ApplicationIdToString(ApplicationId::None), u"");
    EXPECT_EQ(ApplicationIdToString(ApplicationId::NetworkManagement), u"fdtNetworkManagement");
    EXPECT_EQ(DataTypeToString(DataType::DtmSpecific), u"dtmSpecific");
    EXPECT_EQ(StatusFlagToString(StatusFlag::Invalid), u"invalid");
}

TEST(FdtTexts, AreReadWithTheirExactCase) {
    EXPECT_EQ(StringToOperationPhase(u"service"), OperationPhase::Service);
    EXPECT_EQ(StringToUserLevel(u"planningEngineer"), UserLevel::PlanningEngineer);
    EXPECT_EQ(StringToUserLevel(u"Operator"), UserLevel::Observer);
    EXPECT_EQ(StringToDataSetState(u"allDataLoaded"), DataSetState::AllDataLoaded);
    EXPECT_EQ(StringToButton(u"buttonNo"), UserAnswer::No);
    EXPECT_EQ(StringToButton(u"nobutton"), UserAnswer::None);
    EXPECT_EQ(StringToButton(u""), UserAnswer::None);
}
