#include "dtm/base/Conversions.h"
#include "platform/text/Utf.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>

using C = CConversions;

namespace {
std::string FailureOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const std::exception& e) {
        return e.what();
    }
    return "none";
}

constexpr auto Empty = "Input is empty";
constexpr auto Format = "Input format is not valid";
constexpr auto Range = "Value is out of range";
} // namespace

TEST(Conversions, ReadsNumbersOrSaysWhatIsWrong) {
    EXPECT_EQ(C::to_long(u"-2147483648"), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(C::to_long(u" +7"), 7);
    EXPECT_EQ(C::to_long(u"0xfF", 16), 255);
    EXPECT_EQ(C::to_char(u"-128"), -128);
    EXPECT_EQ(C::to_byte(u"255"), 255);
    EXPECT_EQ(C::to_ushort(u"FFFF", 16), 0xFFFF);
    EXPECT_EQ(C::to_ulong(u"4294967295"), 0xFFFFFFFFU);
    EXPECT_EQ(C::to_uint64(u"18446744073709551615"), std::numeric_limits<uint64_t>::max());
    EXPECT_EQ(C::to_int64(u"12abc"), 12);
    EXPECT_EQ(C::to_int64(u"-9223372036854775808"), std::numeric_limits<int64_t>::min());

    const struct {
        std::function<void(std::u16string_view)> read;
        std::u16string_view text;
        std::string_view failure;
    } cases[] = {
        {[](auto t) { C::to_long(t); }, u"", Empty},
        {[](auto t) { C::to_long(t); }, u"12abc", Format},
        {[](auto t) { C::to_long(t); }, u"99999999999abc", Format},
        {[](auto t) { C::to_long(t); }, u"1 ", Format},
        {[](auto t) { C::to_long(t); }, u"-", Format},
        {[](auto t) { C::to_long(t); }, u"\u0663", Format},
        {[](auto t) { C::to_long(t); }, u"99999999999", Range},
        {[](auto t) { C::to_long(t); }, u"2147483648", Range},
        {[](auto t) { C::to_long(t); }, u"99999999999999999999999999999999", Range},
        {[](auto t) { C::to_short(t); }, u"-32769", Range},
        {[](auto t) { C::to_byte(t); }, u"256", Range},
        {[](auto t) { C::to_ulong(t); }, u"-1", Format},
        {[](auto t) { C::to_ulong(t); }, u" -1", Format},
        {[](auto t) { C::to_uint64(t); }, u"18446744073709551616", Range},
        {[](auto t) { C::to_int64(t); }, u"9223372036854775808", Range},
        {[](auto t) { C::to_int64(t); }, u"abc", Format},
        {[](auto t) { C::to_double(t); }, u"", Empty},
        {[](auto t) { C::to_double(t); }, u"1,5", Format},
        {[](auto t) { C::to_double(t); }, u"1e", Format},
        {[](auto t) { C::to_double(t); }, u"nan", Format},
        {[](auto t) { C::to_double(t); }, u"-inf", Format},
        {[](auto t) { C::to_double(t); }, u"0x1p3", Format},
        {[](auto t) { C::to_double(t); }, u"--1", Format},
        {[](auto t) { C::to_double(t); }, u"1e999", Range},
        {[](auto t) { C::to_bool(t); }, u"TRUE", Format},
        {[](auto t) { C::to_BOOL(t); }, u"true", Format},
        {[](auto t) { C::to_byte_array(t); }, u"0A  FF", Format},
        {[](auto t) { C::to_byte_array(t); }, u"0x", Format},
        {[](auto t) { C::to_byte_array(t); }, u"0AF", "Invalid argument at CConversions::to_byte_array"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(FailureOf([&] { c.read(c.text); }), c.failure) << ToUtf8(c.text);
}

TEST(Conversions, ReadsNumbersAtTheStartOfAText) {
    size_t end = 0;
    EXPECT_EQ(C::to_double(u" -1.5e3"), -1500);
    EXPECT_EQ(C::to_double_prefix(u"-.5 bar", end), -0.5);
    EXPECT_EQ(end, 3U);
    EXPECT_EQ(C::to_long_prefix(u" 42;7", end), 42);
    EXPECT_EQ(end, 3U);
}

TEST(Conversions, WritesValues) {
    EXPECT_EQ(C::long_to_string(std::numeric_limits<int32_t>::min()), u"-2147483648");
    EXPECT_EQ(C::byte_to_string(-1), u"255");
    EXPECT_EQ(C::double_to_string(0.1), u"0.100000000000000006");
    EXPECT_EQ(C::double_to_string(-std::numeric_limits<double>::max()), u"-1.79769313486231571e+308");
    EXPECT_EQ(C::double_to_fixed_string(2.675, 1), u"2.7");
    EXPECT_EQ(C::double_to_fixed_string(-std::numeric_limits<double>::max(), 3).size(), 1U + 309 + 1 + 3);
    EXPECT_EQ(C::VARIANT_BOOL_to_string(1), u"VARIANT_FALSE") << "only -1 is true";
    const SYSTEMTIME time{2010, 3, 2, 2, 9, 5, 3, 7};
    EXPECT_EQ(C::systemtime_to_string(&time), u"2010-03-02T09:05:03.007");
    EXPECT_EQ(FailureOf([] { C::systemtime_to_string(nullptr); }), Empty);
    EXPECT_EQ(C::to_hex_string(std::vector<uint8_t>{0x0A, 0xFF}), u"0AFF");
}
