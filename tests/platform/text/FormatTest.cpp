#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <gtest/gtest.h>

#include <limits>

TEST(FormatText, WritesAsPrintfDoes) {
    const struct {
        std::u16string_view pattern;
        FormatArgument argument;
        std::u16string_view text;
    } cases[] = {
        {u"%d", -7, u"-7"},
        {u"[%7d]", 42U, u"[     42]"},
        {u"[%-5d]", 42, u"[42   ]"},
        {u"%04d", -42, u"-042"},
        {u"% d", 42, u" 42"},
        {u"%+.3d", 7, u"+007"},
        {u"%04x", 1234, u"04d2"},
        {u"0x%02X", uint8_t{171}, u"0xAB"},
        {u"%x", -1, u"ffffffff"},
        {u"%I64u", int64_t{-1}, u"18446744073709551615"},
        {u"%lld", std::numeric_limits<int64_t>::min(), u"-9223372036854775808"},
        {u"%.2f", 12.345, u"12.35"},
        {u"%0.2lf", -0.5, u"-0.50"},
        {u"%08.3f", -3.14159, u"-003.142"},
        {u"%6g", 4.0, u"     4"},
        {u"%G", 2e9, u"2E+09"},
        {u"%.18g", 0.1, u"0.100000000000000006"},
        {u"%05f", std::numeric_limits<double>::infinity(), u"  inf"},
        {u"100 %% %s \u20ac", u"\u00b0C", u"100 % \u00b0C \u20ac"},
        {u"[%5.2s]", u"abc", u"[   ab]"},
    };
    for (const auto& c : cases) {
        bool fits = false;
        EXPECT_EQ(ToUtf8(FormatText(c.pattern, {c.argument}, &fits)), ToUtf8(c.text)) << ToUtf8(c.pattern);
        EXPECT_TRUE(fits);
    }
    EXPECT_EQ(FormatText(u"%s: %d of %u", {u"a", 1, 2U, u"surplus"}), u"a: 1 of 2");
    EXPECT_EQ(FormatText(u"%.100f", {std::numeric_limits<double>::max()}).size(), 309U + 1 + 100);
}

TEST(FormatText, ReturnsAMismatchedPatternUnchanged) {
    for (const std::u16string_view pattern :
         {u"%s", u"%f", u"%n", u"%", u"50% off", u"%d %d", u"%101d", u"%99999999999d", u"%*d", u"%1$d"}) {
        bool fits = true;
        EXPECT_EQ(FormatText(pattern, {7}, &fits), pattern);
        EXPECT_FALSE(fits) << ToUtf8(pattern);
    }
    EXPECT_EQ(FormatText(u"%d", {1.5}), u"%d");
    EXPECT_EQ(FormatText(u"%d", {u"text"}), u"%d");
    EXPECT_EQ(FormatText(u"%.101f", {1.5}), u"%.101f");
}
