#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "tests/support/DataSetFixture.h"
#include "tests/support/RecordingUpdater.h"

namespace {
class PrimitiveParameterTest : public DataSetFixture {
protected:
    CNumericParameter& value = *factory.CreateNumericParameter(1, u"value", ValueType::UInt8);
};

class Executor final : public IActionExecutor {
public:
    bool Run(int32_t actionId, std::u16string_view target) override {
        if (actionId == 13)
            throw std::runtime_error("No such action");
        runs.push_back(std::to_string(actionId) + ' ' + ToUtf8(target));
        return true;
    }

    std::vector<std::string> runs;
};
} // namespace

TEST_F(PrimitiveParameterTest, AnEqualValueFromTheDeviceLeavesAPendingEditAlone) {
    std::vector<std::string> runs;
    value.AddUpdater(std::make_unique<RecordingUpdater>(dataSet, runs));
    dataSet.CreateEditBuffer();
    value.GetValueWrapper().SetUInt8(9);

    const uint8_t same = 0;
    EXPECT_TRUE(value.SetRawData(&same));
    EXPECT_EQ(value.GetValueWrapper().GetUInt8(), 9);
    EXPECT_EQ(runs, (std::vector<std::string>{"changed", "received"}));
    EXPECT_EQ(value.GetValueState(), ValueState::Received);

    const uint8_t other = 3;
    value.SetRawData(&other);
    EXPECT_EQ(value.GetValueWrapper().GetUInt8(), 3);
}

TEST_F(PrimitiveParameterTest, TheUnitIsAConstantOrAnotherParametersValue) {
    EXPECT_EQ(value.GetUnitText(), u"");
    CEnumParameter& unit = *factory.CreateEnumParameter(2, u"unit", ValueType::Enum8);
    unit.AddPossibleValue(7, u"bar");
    value.SetUnitParameter(&unit);
    EXPECT_EQ(value.GetUnitText(), u"##UNKNOWN_VALUE");
    unit.ApplyDefaultValue();
    EXPECT_EQ(value.GetUnitText(), u"##bar");
    value.SetConstantUnit(u"mA");
    EXPECT_EQ(value.GetUnitText(), u"##mA");
}

TEST_F(PrimitiveParameterTest, EditActionsRunForTheFirstUserInterface) {
    Executor executor;
    EXPECT_TRUE(value.ExecutePreEditAction());
    value.SetPreEditAction(0, &executor);
    EXPECT_TRUE(value.ExecutePreEditAction());
    value.SetPreEditAction(4, &executor);
    value.SetPostEditAction(13, &executor);
    EXPECT_TRUE(value.ExecutePreEditAction());
    EXPECT_FALSE(value.ExecutePostEditAction());
    EXPECT_EQ(executor.runs, std::vector<std::string>{"4 Online"});
}
