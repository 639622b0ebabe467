#include "dtm/base/storage/StringObject.h"

#include <gtest/gtest.h>

TEST(StringObject, ReadsBothForms) {
    const struct {
        std::u16string_view stored;
        std::u16string_view text;
    } cases[] = {
        {u"PT-101 <A>", u"PT-101 <A>"},
        {u"<FDT><StringObject>PT-101</StringObject></FDT>", u"PT-101"},
        {u"<StringObject/>", u""},
        {u"<Other>PT-101</Other>", u"<Other>PT-101</Other>"},
    };
    for (const auto& [stored, text] : cases) {
        CStringObject object;
        EXPECT_TRUE(object.IsDirty());
        object.ReadFromXML(stored);
        EXPECT_EQ(object.WriteToXML(), text);
        EXPECT_FALSE(object.IsDirty());
        object.SetString(text);
        EXPECT_FALSE(object.IsDirty());
        object.SetString(u"PT-102");
        EXPECT_TRUE(object.IsDirty());
    }
}
