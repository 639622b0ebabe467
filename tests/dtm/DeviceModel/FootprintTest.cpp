// The memory cost of data sets: every DTM instance holds two, and every reply stores values into one.
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/DataSetFixture.h"

TEST_F(DataSetFixture, ADataSetOf120ParametersFitsInto27KiB) {
    static constexpr CPossibleEnumValue Units[] = {{6, u"psi"}, {7, u"bar"}};
    // Taken before the data set exists, so the difference covers all that the set, its parameters
    // and the edit buffer still hold.
    const size_t before = CountedMemory::bytesInUse;
    CVirtualMemory measured(services, u"OfflineParameters", DataSetKind::Offline);
    CParameterFactory create(measured);
    // Sixty passes create the ids 0 to 119: an enumeration on each even id and, on the next one, a
    // number that uses it as its unit.
    for (int32_t id = 0; id < 120; id += 2) {
        CEnumParameter& unit = *create.CreateEnumParameter(id, u"primary_units", ValueType::Enum8);
        unit.SetPossibleValues(Units);
        CNumericParameter& value = *create.CreateNumericParameter(id + 1, u"primary_value", ValueType::Float);
        value.SetDisplayFormat(u"%.4f");
        value.SetUnitParameter(&unit);
    }
    measured.CreateEditBuffer();
    EXPECT_LE(CountedMemory::bytesInUse - before, 27U * 1024);
}

TEST_F(DataSetFixture, StoringAReceivedValueAllocatesNothing) {
    factory.CreateNumericParameter(7, u"primary_value", ValueType::Float);
    dataSet.SetNotificationSink(nullptr);
    dataSet.CreateEditBuffer();
    // Creating the parameter and the edit buffer may allocate, so counting starts after them.
    const size_t before = CountedMemory::allocations;
    const uint8_t received[] = {0, 0, 0x80, 0x3F};
    dataSet.SetRawValue(7, received);
    EXPECT_EQ(CountedMemory::allocations, before);
    // Shows that the value did arrive; a call that stored nothing would also allocate nothing.
    EXPECT_EQ(EditBytes(), u"0000803F");
}
