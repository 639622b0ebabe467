#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "tests/support/DataSetFixture.h"
#include "tests/support/RecordingUpdater.h"

#include <cmath>
#include <functional>
#include <optional>

namespace {
class ValueWrapperTest : public DataSetFixture {
protected:
    CValueWrapper& Create(int32_t id, ValueType type) {
        return factory.CreateNumericParameter(id, u"value", type)->GetValueWrapper();
    }
};
} // namespace

TEST_F(ValueWrapperTest, ValuesLieBackToBackInTheOrderOfCreation) {
    EXPECT_EQ(Create(9, ValueType::Int16).GetOffset(), 0U);
    EXPECT_EQ(Create(3, ValueType::Int24).GetOffset(), 2U);
    EXPECT_EQ(Create(5, ValueType::Float).GetOffset(), 5U);
    EXPECT_EQ(dataSet.GetLayoutSize(), 9U);
}

TEST_F(ValueWrapperTest, TypedWritesChangeOnlyTheEditBufferAndNotifyOnce) {
    CValueWrapper& value = Create(1, ValueType::UInt8);
    std::vector<std::string> runs;
    dataSet.GetPrimitiveParameter(1).AddUpdater(std::make_unique<RecordingUpdater>(dataSet, runs));
    dataSet.CreateEditBuffer();

    value.SetUInt8(5);
    value.SetUInt8(5);
    EXPECT_EQ(runs, std::vector<std::string>{"changed"});
    EXPECT_EQ(value.GetUInt8(), 5);
    EXPECT_EQ(*value.GetRawValue(), 0);
    EXPECT_FALSE(value.IsUnchanged());

    const uint8_t raw = 7;
    value.SetRawValue(&raw);
    EXPECT_EQ(MainBytes(), u"07");
    EXPECT_EQ(EditBytes(), u"07");
    EXPECT_EQ(runs.size(), 1U);
}

TEST_F(ValueWrapperTest, SettersKeepToTheWidthAndRefuseWhatDoesNotFit) {
    using Operation = std::function<void(CValueWrapper&)>;
    constexpr auto throws = std::nullopt;
    const struct {
        ValueType type;
        Operation set;
        std::optional<double> result;
    } cases[] = {
        {ValueType::UInt8, [](auto& v) { v.SetUInt32(255); }, 255},
        {ValueType::UInt8, [](auto& v) { v.SetUInt32(256); }, throws},
        {ValueType::UInt8, [](auto& v) { v.SetInt8(-1); }, 100},
        {ValueType::UInt8, [](auto& v) { v.SetUInt16(1); }, throws},
        {ValueType::UInt16, [](auto& v) { v.SetInt8(5); }, 5},
        {ValueType::UInt24, [](auto& v) { v.SetUInt32(16777216); }, throws},
        {ValueType::UInt24, [](auto& v) { v.SetUInt32(16777215); }, 16777215},
        {ValueType::UInt32, [](auto& v) { v.SetUInt32(0xFFFFFFFF); }, 4294967295},
        {ValueType::Int8, [](auto& v) { v.SetInt32(128); }, 100},
        {ValueType::Int8, [](auto& v) { v.SetInt32(-129); }, 100},
        {ValueType::Int16, [](auto& v) { v.SetInt16(-2); }, -2},
        {ValueType::Int24, [](auto& v) { v.SetInt16(-2); }, -2},
        {ValueType::Int24, [](auto& v) { v.SetInt32(-8388608); }, -8388608},
        {ValueType::Int24, [](auto& v) { v.SetInt32(8388608); }, throws},
        {ValueType::Int32, [](auto& v) { v.SetInt8(-1); }, -1},
        {ValueType::Float, [](auto& v) { v.SetFloat(0.1F); }, 0.1F},
        {ValueType::Float, [](auto& v) { v.SetDouble(1); }, throws},
        {ValueType::Double, [](auto& v) { v.SetDouble(0.1); }, 0.1},
    };
    int32_t id = 0;
    for (const auto& [type, set, result] : cases) {
        SCOPED_TRACE(id);
        CValueWrapper& value = Create(++id, type);
        value.SetInt8(100);
        CValueWrapper& neighbour = Create(++id, ValueType::UInt8);
        if (result)
            set(value);
        else
            EXPECT_THROW(set(value), std::exception);
        EXPECT_EQ(value.GetDouble(), result.value_or(100));
        EXPECT_EQ(neighbour.GetUInt8(), 0);
    }
}

TEST_F(ValueWrapperTest, GettersWidenButRefuseOtherTypes) {
    CValueWrapper& small = Create(1, ValueType::Int8);
    small.SetInt8(-3);
    EXPECT_EQ(small.GetInt16(), -3);
    EXPECT_EQ(small.GetInt32(), -3);
    EXPECT_EQ(small.GetValueAsString(), u"-3");
    EXPECT_THROW(small.GetUInt8(), std::exception);
    EXPECT_THROW(small.GetFloat(), std::exception);
    EXPECT_THROW(small.GetDay(), std::exception);
}
