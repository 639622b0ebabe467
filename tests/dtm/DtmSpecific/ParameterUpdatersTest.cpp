/*
 * Exercises the updaters that run when a value of the offline data set changes. The tests set a
 * revision, a transfer function, a unit or a raw byte and then look at what follows from it in
 * other parameters: visibility, number of choices, unit texts and derived values. The steps within
 * a test build on each other, so their order matters.
 */
#include "dtm/DtmSpecific/ParameterUpdaters.h"

#include "tests/support/TransmitterDataSets.h"

#include <gtest/gtest.h>

namespace {

using namespace Transmitter;

struct ParameterUpdatersTest : testing::Test {
    // Stores the byte as a reply from the device would, in contrast to the value wrappers, through
    // which an edit is made.
    void Receive(ParameterId id, uint8_t value) { data.SetRawValue(id, &value); }
    CPrimitiveParameter& Get(ParameterId id) { return data.GetPrimitiveParameter(id); }

    TransmitterDataSets dataSets;
    CVirtualMemory& data = dataSets.offline;
};

TEST_F(ParameterUpdatersTest, TheRevisionDecidesWhatIsOfferedAndLeavesTheRangeAlone) {
    // A value other than the initial 7.0 is set first, so that the last check would notice if a
    // change of revision reset the range.
    Get(primary_upper_range_value).GetValueWrapper().SetFloat(12.5F);

    Get(transmitter_revision).GetValueWrapper().SetUInt8(1);
    EXPECT_FALSE(Get(firmware_version_string).IsVisible());
    EXPECT_FALSE(Get(sil_mode_state).IsVisible());
    EXPECT_EQ(GetEnumeration(data, secondary_output_transfer_function).GetEntryCount(), 3u);

    // Revision 4 is unknown, so nothing changes.
    Get(transmitter_revision).GetValueWrapper().SetUInt8(4);
    EXPECT_FALSE(Get(firmware_version_string).IsVisible());

    Get(transmitter_revision).GetValueWrapper().SetUInt8(3);
    EXPECT_TRUE(Get(firmware_version_string).IsVisible());
    EXPECT_EQ(GetEnumeration(data, primary_output_transfer_function).GetEntryCount(), 4u);

    EXPECT_EQ(Get(primary_upper_range_value).GetValueWrapper().GetFloat(), 12.5F);
}

TEST_F(ParameterUpdatersTest, TheRangeTakesOnlyAPressureUnitThatSomebodyChose) {
    // Makes the edit, runs all updaters and returns the unit text of the upper range value, so
    // each line below shows the state after one more step.
    const auto choose = [&](ParameterId id, std::u16string_view code) {
        std::u16string error;
        EXPECT_TRUE(Get(id).SetFromEngineeringValue(code, error));
        data.RunAllUpdaters();
        return ToUtf8(Get(primary_upper_range_value).GetUnitText());
    };
    EXPECT_EQ(choose(primary_units, u"8"), "##mbar");
    EXPECT_EQ(choose(primary_output_transfer_function, u"240"), "##mbar");
    EXPECT_EQ(choose(primary_units, u"19"), "##mbar") << "a flow unit";
    EXPECT_EQ(choose(primary_output_transfer_function, u"0"), "##mbar") << "inH2O is only a substitute";
    EXPECT_EQ(choose(primary_lower_range_value, u"10"), "##mbar");
    // The unit has already been 1 since the function went back to 0. The range follows it now
    // because the same code was entered as a choice.
    EXPECT_EQ(choose(primary_units, u"1"), "##InH2O") << "the substitute, now chosen";
}

TEST_F(ParameterUpdatersTest, TheDisplaySettingIsTheUpperBitOfItsByte) {
    data.CreateEditBuffer();
    // The lower seven bits must not leak into the setting: 0x81 gives 0x80, and 0x7F gives 0
    // although all its other bits are set.
    for (const auto& [byte, setting] : {std::pair{0x81, 0x80}, {0x7F, 0}}) {
        Receive(M1_Byte, static_cast<uint8_t>(byte));
        EXPECT_EQ(Get(M1_Display).GetValueWrapper().GetUInt8(), setting);
        // The setting was derived from a received byte, so it must not count as an edit by the
        // user even though an edit buffer exists.
        EXPECT_TRUE(Get(M1_Display).GetValueWrapper().IsUnchanged());
    }
}

TEST_F(ParameterUpdatersTest, TheSensorTakesTheUnitOfAPressure) {
    constexpr uint8_t bar = 7;
    Get(primary_units).GetValueWrapper().SetUInt8(bar);
    EXPECT_EQ(Get(sensor_units).GetEngineeringValue(), u"7");

    // With a flow function the primary unit is no pressure any more, so the sensor's unit goes
    // back to 6 instead of following it.
    Get(primary_output_transfer_function).GetValueWrapper().SetUInt8(240);
    EXPECT_EQ(Get(sensor_units).GetEngineeringValue(), u"6");

    // Revision 1 reports its sensor's unit independently.
    Get(transmitter_revision).GetValueWrapper().SetUInt8(1);
    Get(primary_output_transfer_function).GetValueWrapper().SetUInt8(0);
    Get(primary_units).GetValueWrapper().SetUInt8(bar);
    EXPECT_EQ(Get(sensor_units).GetEngineeringValue(), u"6");
}

} // namespace
