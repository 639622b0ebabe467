#include "dtm/DeviceModel/parameters/DateParameter.h"
#include "tests/support/DataSetFixture.h"

TEST_F(DataSetFixture, ADateIsTypedAsYearMonthDay) {
    CDateParameter& date = *factory.CreateDateParameter(1, u"date");
    EXPECT_EQ(date.GetEngineeringValue(), u"2000-01-01");
    EXPECT_EQ(MainBytes(), u"010164");

    std::u16string error;
    for (const auto text : {u"2008-4-3", u" 2008- 4- 3", u"2008-04-03 12:00"}) {
        EXPECT_TRUE(date.SetFromEngineeringValue(text, error));
        EXPECT_EQ(date.GetEngineeringValue(), u"2008-04-03");
    }
    for (const auto text : {u"2008-13-05", u"1900-01-01", u"2156-01-01", u"2008-01-32", u"2008-01",
                            u"01.04.2008", u"2008-1x-01", u""}) {
        SCOPED_TRACE(testing::PrintToString(text));
        EXPECT_FALSE(date.SetFromEngineeringValue(text, error));
        EXPECT_EQ(error, u"##DATEPARAMETER_INVALID_DATE_FORMAT");
        EXPECT_EQ(date.GetEngineeringValue(), u"2008-04-03");
    }
    EXPECT_TRUE(date.SetFromEngineeringValue(u"2155-02-31", error));
    EXPECT_EQ(MainBytes(), u"1F02FF");
    EXPECT_THROW(date.GetValueWrapper().SetYear(2156), std::range_error);
    EXPECT_THROW(date.GetValueWrapper().SetMonth(0), std::range_error);
}
