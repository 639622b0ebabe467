#include "dtm/DeviceModel/common/CommonServices.h"
#include "dtm/base/BaseException.h"

#include <gtest/gtest.h>

TEST(LookupServiceTest, EachDirectionKeepsItsFirstRegistration) {
    CLookupService lookup;
    EXPECT_EQ(lookup.GetNameForID(42), u"No name for 42");
    lookup.RegisterName(42, u"A");
    lookup.RegisterName(42, u"B");
    lookup.RegisterName(7, u"A");
    EXPECT_EQ(lookup.GetNameForID(42), u"A");
    EXPECT_EQ(lookup.GetNameForID(7), u"A");
    EXPECT_EQ(lookup.GetIDForName(u"B"), 42);
    EXPECT_EQ(lookup.GetIDForName(u"A"), 42);
}

TEST(LookupServiceTest, SaysWhichNameIsUnknown) {
    CLookupService lookup;
    lookup.RegisterName(42, u"Pressure");
    try {
        lookup.GetIDForName(u"pressure");
        FAIL();
    } catch (const CBaseException& error) {
        EXPECT_EQ(error.GetMessage(), u"no id for name pressure found");
    }
}
