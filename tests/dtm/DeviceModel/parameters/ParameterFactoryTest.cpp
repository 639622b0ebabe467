/*
 * Checks two rules of the parameter factory against one data set. A value type of the wrong family
 * yields null and leaves no trace in the data set, its layout or the name lookup, and a default is
 * taken in engineering units.
 */
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "tests/support/DataSetFixture.h"

TEST_F(DataSetFixture, ATypeOfAnotherFamilyCreatesNothing) {
    EXPECT_EQ(factory.CreateEnumParameter(1, u"name", ValueType::BitEnum8), nullptr);
    EXPECT_EQ(factory.CreateBitEnumParameter(1, u"name", ValueType::Enum8), nullptr);
    EXPECT_EQ(factory.CreateNumericParameterWithDefault(1, u"name", ValueType::Enum8, 5), nullptr);
    EXPECT_EQ(factory.CreateStringParameter(1, u"name", ValueType::Date, 4), nullptr);
    EXPECT_EQ(factory.CreateIndexParameter(1, u"name", 5), nullptr);
    EXPECT_FALSE(dataSet.ContainsParameter(1));
    EXPECT_EQ(dataSet.GetLayoutSize(), 0U);
    EXPECT_EQ(services.GetLookupService().GetNameForID(1), u"No name for 1");
}

TEST_F(DataSetFixture, ADefaultIsAnEngineeringValueWithinTheRange) {
    const auto create = [this](double defaultValue) {
        return factory
            .CreateNumericParameterWithRange(1, u"damping", ValueType::UInt8, 0, 100, 0.5, defaultValue)
            ->GetValueWrapper()
            .GetUInt8();
    };
    // With a factor of 0.5 the default 20 is stored as raw 20 / 0.5 = 40. The default 60 would be
    // raw 120, above the limit of 100, so the value stays 0.
    EXPECT_EQ(create(20), 40);
    EXPECT_EQ(create(60), 0);
    EXPECT_EQ(services.GetLookupService().GetIDForName(u"damping"), 1);
}
