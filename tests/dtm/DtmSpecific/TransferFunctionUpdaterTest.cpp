/*
 * Tests what a transfer function brings with it: the units on offer, the visible parameters, the
 * flow factor and the limits of the range. The helpers separate two ways in which a value arrives,
 * since an edit and a received byte have different consequences. Edits go through the value
 * wrapper, received bytes through the raw data. Where both outputs are tested in a loop, the
 * second starts from the state that the first one left.
 */
#include "dtm/DtmSpecific/TransferFunctionUpdater.h"

#include "tests/support/TransmitterDataSets.h"

#include <gtest/gtest.h>

namespace {

using namespace Transmitter;

struct TransferFunctionUpdaterTest : testing::Test {
    void Edit(ParameterId id, uint8_t value) { Value(id).SetUInt8(value); }
    void Receive(ParameterId id, uint8_t value) { data.offline.SetRawValue(id, &value); }
    CValueWrapper& Value(ParameterId id) { return data.offline.GetPrimitiveParameter(id).GetValueWrapper(); }
    bool IsVisible(ParameterId id) { return data.offline.GetPrimitiveParameter(id).IsVisible(); }
    // Tries the text as a user's input and returns whether it was taken. An accepted text stays in
    // the data set, so the calls are not free of side effects.
    bool Accepts(ParameterId id, std::u16string_view text) {
        std::u16string error;
        return GetNumber(data.offline, id).SetFromEngineeringValue(text, error);
    }

    TransmitterDataSets data;
};

TEST_F(TransferFunctionUpdaterTest, OffersTheUnitsOfTheRevision) {
    struct Case {
        uint8_t revision;
        uint8_t function;
        uint32_t units;
    };
    for (const auto& [revision, function, units] :
         {Case{3, 0, 17}, Case{3, 240, 33}, Case{1, 240, 26}, Case{1, 0, 15}}) {
        // The revision is received before the function, because the number of units depends on
        // both: function 240 offers 33 units in revision 3 but 26 in revision 1.
        Receive(transmitter_revision, revision);
        for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
            Receive(output->transferFunction, function);
            EXPECT_EQ(GetEnumeration(data.offline, output->units).GetEntryCount(), units)
                << output->units << " in revision " << int(revision);
        }
    }
}

TEST_F(TransferFunctionUpdaterTest, AUnitThatIsNotOfferedAnyMoreIsReplaced) {
    Edit(primary_output_transfer_function, 242);
    EXPECT_EQ(Value(primary_units).GetUInt8(), Percent);
    // The state tells a unit that an updater put in from one that somebody chose.
    EXPECT_EQ(data.offline.GetPrimitiveParameter(primary_units).GetValueState(), ValueState::Substituted);
    EXPECT_TRUE(IsVisible(varPVUserSqrtValue) && IsVisible(primary_efac_value));
    EXPECT_FALSE(IsVisible(primary_eoff_value) || IsVisible(M1_Display));

    Edit(primary_output_transfer_function, 0);
    // Percent is no unit for function 0, so it is replaced in turn. The earlier unit does not come
    // back.
    EXPECT_EQ(Value(primary_units).GetUInt8(), 1);
    EXPECT_FALSE(IsVisible(varPVUserSqrtValue) || IsVisible(primary_efac_value));
    EXPECT_TRUE(IsVisible(primary_eoff_value) && IsVisible(M1_Display));
}

TEST_F(TransferFunctionUpdaterTest, OnlyAnEditOfTheFunctionSetsTheFactorToAHundredPercent) {
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        Edit(output->transferFunction, 240);
        EXPECT_EQ(Value(output->factor).GetFloat(), 100);

        // A factor other than 100 is needed here, as otherwise nobody could see whether the
        // received function had set it again.
        Value(output->factor).SetFloat(55);
        Receive(output->transferFunction, 241);
        data.offline.RunAllUpdaters();
        EXPECT_EQ(Value(output->factor).GetFloat(), 55);
    }
}

TEST_F(TransferFunctionUpdaterTest, TheRangeOfANewFlowBeginsAtZero) {
    // With an edit buffer the data set can tell a function that was just edited from one that has
    // been applied, and the limits depend on that.
    data.offline.CreateEditBuffer();
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        Edit(output->transferFunction, 240);
        EXPECT_FALSE(Accepts(primary_lower_range_value, u"5"));
        EXPECT_FALSE(Accepts(primary_upper_range_value, u"-5"));

        // Applying turns the new function into the configured one. After the updaters have run,
        // the lower limit of zero no longer holds.
        data.offline.ApplyEditBuffer();
        data.offline.RunAllUpdaters();
        EXPECT_TRUE(Accepts(primary_lower_range_value, u"5")) << "the transmitter may hold it";

        // Function 0 measures pressure, where both ends may be negative. It also puts the output
        // back before the loop turns to the other one.
        Edit(output->transferFunction, 0);
        EXPECT_TRUE(Accepts(primary_lower_range_value, u"-5"));
        EXPECT_TRUE(Accepts(primary_upper_range_value, u"-1"));
    }
}

} // namespace
