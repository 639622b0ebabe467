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
    const std::u16string badFormat = u"##DATEPARAMETER_INVALID_DATE_FORMAT";
    const std::u16string badYear = u"##DATETIME_PARAMETER_INVALID_FORMAT_YEAR";
    for (const auto& [text, expected] : {std::pair{u"2008-13-05", badFormat},
                                         {u"2008-01-32", badFormat},
                                         {u"2008-01", badFormat},
                                         {u"01.04.2008", badFormat},
                                         {u"2008-1x-01", badFormat},
                                         {u"", badFormat},
                                         {u"1900-01-01", badYear},
                                         {u"2156-01-01", badYear}}) {
        SCOPED_TRACE(testing::PrintToString(text));
        EXPECT_FALSE(date.SetFromEngineeringValue(text, error));
        EXPECT_EQ(error, expected);
        EXPECT_EQ(date.GetEngineeringValue(), u"2008-04-03");
    }
    EXPECT_TRUE(date.SetFromEngineeringValue(u"2155-02-31", error));
    EXPECT_EQ(MainBytes(), u"1F02FF");
    EXPECT_THROW(date.GetValueWrapper().SetYear(2156), std::range_error);
    EXPECT_THROW(date.GetValueWrapper().SetMonth(0), std::range_error);
}
