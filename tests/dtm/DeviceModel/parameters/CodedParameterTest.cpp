#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "tests/support/DataSetFixture.h"

namespace {
class CodedParameterTest : public DataSetFixture {
protected:
    static constexpr CPossibleEnumValue Units[] = {{6, u"psi", u"psi_help"},
                                                   {7, u"bar"},
                                                   {7, u"again"},
                                                   {.value = 200, .textKey = u"x", .statusClass = 3}};

    std::u16string error;
};
} // namespace

TEST_F(CodedParameterTest, FindsTheTextsOfItsEntries) {
    CEnumParameter& unit = *factory.CreateEnumParameter(1, u"unit", ValueType::Enum8);
    unit.SetPossibleValues(Units);
    unit.GetValueWrapper().SetUInt8(7);
    EXPECT_EQ(unit.GetCurrentEnumText(), u"bar");
    EXPECT_EQ(unit.GetCurrentIndex(), 1U);
    EXPECT_EQ(unit.GetEnumHelp(6), u"psi_help");
    EXPECT_EQ(unit.GetValueAtIndex(3), 200U);
    EXPECT_EQ(unit.GetValueAtIndex(4), std::nullopt);

    unit.GetValueWrapper().SetUInt8(99);
    EXPECT_EQ(unit.GetCurrentEnumText(), u"UNKNOWN_VALUE");
    EXPECT_EQ(unit.GetCurrentIndex(), 0U);
}

TEST_F(CodedParameterTest, AddingAnEntryLeavesTheConstantListAlone) {
    CEnumParameter& one = *factory.CreateEnumParameter(1, u"one", ValueType::Enum8);
    CEnumParameter& other = *factory.CreateEnumParameter(2, u"other", ValueType::Enum8);
    one.SetPossibleValues(Units);
    other.SetPossibleValues(Units);
    one.AddPossibleValue(8, u"mbar");
    EXPECT_TRUE(one.IsDefinedValue(8));
    EXPECT_TRUE(one.IsDefinedValue(6));
    EXPECT_FALSE(other.IsDefinedValue(8));
    one.ClearEntries();
    EXPECT_EQ(one.GetEntryCount(), 0U);
}

TEST_F(CodedParameterTest, AUserMayOnlyChooseAnEntry) {
    const struct {
        std::u16string_view text;
        std::u16string_view error;
    } cases[] = {
        {u"", u"##ENUMPARAMETER_EMPTY_STRING"},       {u"x", u"##ENUMPARAMETER_INVALID_VALUE"},
        {u"300", u"##ENUMPARAMETER_INVALID_VALUE"},   {u"-6", u"##ENUMPARAMETER_INVALID_VALUE"},
        {u"9", u"##ENUMPARAMETER_VALUE_NOT_DEFINED"},
    };
    CEnumParameter& unit = *factory.CreateEnumParameter(1, u"unit", ValueType::Enum8);
    unit.SetPossibleValues(Units);
    unit.ApplyDefaultValue();
    for (const auto& [text, expectedError] : cases) {
        EXPECT_FALSE(unit.SetFromEngineeringValue(text, error));
        EXPECT_EQ(error, expectedError);
    }
    EXPECT_EQ(unit.GetEngineeringValue(), u"6");
    EXPECT_EQ(unit.GetValueState(), ValueState::Initial);
    EXPECT_TRUE(unit.SetFromEngineeringValue(u"7", error));
    EXPECT_EQ(unit.GetEngineeringValue(), u"7");
    EXPECT_EQ(unit.GetValueState(), ValueState::SetByUser);

    CEnumParameter& wide = *factory.CreateEnumParameter(2, u"wide", ValueType::Enum16);
    wide.AddPossibleValue(1000, u"thousand");
    EXPECT_TRUE(wide.SetFromEngineeringValue(u"1000", error));
    EXPECT_EQ(wide.GetValueState(), ValueState::Initial);
}

TEST_F(CodedParameterTest, BitsMayBeCombinedFreely) {
    CBitEnumParameter& status = *factory.CreateBitEnumParameter(1, u"status", ValueType::BitEnum16);
    status.SetPossibleValues(Units);
    EXPECT_TRUE(status.SetFromEngineeringValue(u"5", error));
    EXPECT_EQ(status.GetEngineeringValue(), u"5");
    EXPECT_FALSE(status.SetFromEngineeringValue(u"70000", error));
    EXPECT_EQ(error, u"##ENUMPARAMETER_INVALID_VALUE");
    EXPECT_EQ(status.GetBitStatus(200), 3);
    EXPECT_EQ(status.GetBitStatus(1), 2);
    EXPECT_EQ(status.GetBitValueAtIndex(1), 7U);
    EXPECT_THROW(status.GetBitValueAtIndex(4), std::runtime_error);
}

TEST_F(CodedParameterTest, DefaultsAreCutToTheWidth) {
    CBitEnumParameter& bits = *factory.CreateBitEnumParameter(1, u"bits", ValueType::BitEnum8);
    bits.GetValueWrapper().SetUInt8(9);
    bits.ApplyDefaultValue();
    EXPECT_EQ(bits.GetValue(), 0U);
    bits.SetDefaultValue(0x1234);
    bits.ApplyDefaultValue();
    EXPECT_EQ(bits.GetValue(), 0x34U);
}
