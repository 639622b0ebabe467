#include "platform/text/Utf.h"

#include <gtest/gtest.h>

TEST(Utf, ConvertsBothWaysAndReplacesInvalidSequences) {
    const std::u16string all = u"A\u00e9\u20ac\U0001F600";
    EXPECT_EQ(ToUtf8(all), "A\xC3\xA9\xE2\x82\xAC\xF0\x9F\x98\x80");
    EXPECT_EQ(FromUtf8(ToUtf8(all)), all);

    EXPECT_EQ(ToUtf8(std::u16string{u'a', 0xD800, u'b', 0xDC00}), "a\xEF\xBF\xBD"
                                                                  "b\xEF\xBF\xBD");
    // Overlong, cut off, a lone surrogate, beyond Unicode.
    for (const char* bad : {"\xC0\x80", "\xE2\x82", "\xED\xA0\x80", "\xF5\x80\x80\x80"})
        EXPECT_EQ(FromUtf8(bad).front(), u'\uFFFD') << bad;
}
