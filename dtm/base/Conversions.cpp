/*
 * Converts between text and numbers, flags, times and bytes, independent of the locale. Whole
 * numbers are read by ReadWhole, on which ToWhole (the entire text must be a number) and ToPrefix
 * (text may follow) are built; decimals have the same pair in to_double and to_double_prefix.
 * Failures are thrown as standard exceptions: invalid_argument for empty input where a number is
 * needed, runtime_error for a wrong format or range.
 */
#include "dtm/base/Conversions.h"

#include "platform/text/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <concepts>
#include <limits>
#include <optional>
#include <stdexcept>

namespace {
[[noreturn]] void ThrowFormat() { throw std::runtime_error("Input format is not valid"); }
[[noreturn]] void ThrowRange() { throw std::runtime_error("Value is out of range"); }

std::u16string Widen(const char* begin, const char* end) { return {begin, end}; }

template <std::integral Number>
std::u16string ToText(Number value) {
    // Twenty characters hold the longest results, the largest uint64_t and the smallest int64_t
    // with its sign, so the error code of to_chars needs no test.
    std::array<char, 20> buffer;
    return Widen(buffer.data(), std::to_chars(buffer.begin(), buffer.end(), value).ptr);
}

bool IsSpace(char16_t c) { return c == u' ' || (c >= u'\t' && c <= u'\r'); }

size_t CountSpaces(std::u16string_view text) {
    return std::find_if_not(text.begin(), text.end(), IsSpace) - text.begin();
}

// Gives up to 35, for 'z'; the caller must compare the digit with its radix.
std::optional<uint32_t> DigitValue(char16_t c) {
    if (c >= u'0' && c <= u'9')
        return c - u'0';
    // Setting this bit turns an upper-case letter into its lower-case one: 'F' (0x46) becomes 'f'
    // (0x66) and yields 15.
    const char16_t lower = c | 0x20;
    if (c < 0x80 && lower >= u'a' && lower <= u'z')
        return lower - u'a' + 10;
    return std::nullopt;
}

struct Sign {
    bool negative = false;
    size_t length = 0;
};

Sign ReadSign(std::u16string_view text) {
    const bool negative = text.starts_with(u'-');
    return {negative, negative || text.starts_with(u'+') ? size_t{1} : 0};
}

template <std::integral Number>
struct Whole {
    Number value = 0;
    size_t end = 0; // where the number ended
    // A flag and not an exception, so that ToWhole can complain about trailing text before it
    // complains about the range.
    bool tooLarge = false;
};

/// Reads leading blanks, a sign, "0x" in radix 16, and digits.
template <std::integral Number>
Whole<Number> ReadWhole(std::u16string_view text, int radix) {
    if (text.empty())
        throw std::invalid_argument("Input is empty");
    size_t at = CountSpaces(text);
    const Sign sign = ReadSign(text.substr(at));
    at += sign.length;
    const auto digitAt = [&](size_t position) {
        const auto digit = position < text.size() ? DigitValue(text[position]) : std::nullopt;
        return digit && *digit < static_cast<uint32_t>(radix) ? digit : std::nullopt;
    };
    // The prefix counts only if a hex digit follows. In "0xg" the number is the 0 alone and ends
    // before the 'x'.
    if (radix == 16 && (text.substr(at).starts_with(u"0x") || text.substr(at).starts_with(u"0X")) &&
        digitAt(at + 2))
        at += 2;
    // Unsigned types refuse every minus sign, even in "-0".
    if (!digitAt(at) || (std::unsigned_integral<Number> && sign.negative))
        ThrowFormat();

    // A negative number may be one larger in magnitude: for int8_t the limit is 127, or 128 after
    // a minus sign.
    const uint64_t limit =
        static_cast<uint64_t>(std::numeric_limits<Number>::max()) + (sign.negative ? 1 : 0);
    Whole<Number> result;
    uint64_t magnitude = 0;
    for (; const auto digit = digitAt(at); ++at) {
        // Tests before multiplying, so the test itself cannot overflow. For uint8_t and "256",
        // magnitude is 25 at the last digit and (255 - 6) / 10 is 24, so it is too large; for
        // "255" the quotient is 25 and it fits. The loop runs on after that to find the end of the
        // digits.
        result.tooLarge = result.tooLarge || magnitude > (limit - *digit) / radix;
        magnitude = magnitude * radix + *digit;
    }
    // Negating the unsigned magnitude also works for the smallest value: 128 becomes -128 in
    // int8_t, though +128 would not fit.
    result.value = static_cast<Number>(sign.negative ? 0 - magnitude : magnitude);
    result.end = at;
    return result;
}

/// Takes a leading number.
template <std::integral Number>
Number ToPrefix(std::u16string_view text, int radix, size_t& end) {
    const auto whole = ReadWhole<Number>(text, radix);
    if (whole.tooLarge)
        ThrowRange();
    // Set only on success; when an exception is thrown, the caller's `end` is unchanged.
    end = whole.end;
    return whole.value;
}

template <std::integral Number>
Number ToWhole(std::u16string_view text, int radix) {
    const auto whole = ReadWhole<Number>(text, radix);
    // Leading blanks are skipped but trailing ones are not: "12 " ends at 2 of 3 and is refused.
    if (whole.end != text.size())
        ThrowFormat();
    if (whole.tooLarge)
        ThrowRange();
    return whole.value;
}

// Leaves out the letters of "inf" and "nan", which from_chars would otherwise accept as numbers.
bool IsPartOfDecimal(char16_t c) {
    return (c >= u'0' && c <= u'9') || c == u'.' || c == u'e' || c == u'E' || c == u'+' || c == u'-';
}
} // namespace

std::u16string CConversions::bool_to_string(bool value) { return value ? u"1" : u"0"; }

std::u16string CConversions::VARIANT_BOOL_to_string(VARIANT_BOOL value) {
    // Only VARIANT_TRUE itself, which is -1, counts as true; a 1 gives "VARIANT_FALSE".
    return value == VARIANT_TRUE ? u"VARIANT_TRUE" : u"VARIANT_FALSE";
}

std::u16string CConversions::int_to_string(int32_t value) { return ToText(value); }
std::u16string CConversions::long_to_string(int32_t value) { return ToText(value); }
std::u16string CConversions::uint_to_string(uint32_t value) { return ToText(value); }
std::u16string CConversions::ulong_to_string(uint32_t value) { return ToText(value); }
// Keeps the low eight bits: 266 gives "10" and -1 gives "255".
std::u16string CConversions::byte_to_string(int64_t value) { return ToText(static_cast<uint8_t>(value)); }
std::u16string CConversions::int64_to_string(int64_t value) { return ToText(value); }
std::u16string CConversions::uint64_to_string(uint64_t value) { return ToText(value); }

std::u16string CConversions::double_to_string(double value) {
    std::array<char, 32> buffer;
    // Eighteen significant digits are enough to read the same double back, but they show its
    // binary rounding: 0.1 becomes "0.100000000000000006".
    return Widen(buffer.data(),
                 std::to_chars(buffer.begin(), buffer.end(), value, std::chars_format::general, 18).ptr);
}

std::u16string CConversions::double_to_fixed_string(double value, int precision) {
    precision = std::max(precision, 0);
    // Room for the 309 digits of the largest double, a sign, the point and the decimals.
    std::string buffer(std::numeric_limits<double>::max_exponent10 + 4 + precision, '\0');
    char* begin = buffer.data();
    return Widen(begin,
                 std::to_chars(begin, begin + buffer.size(), value, std::chars_format::fixed, precision).ptr);
}

std::u16string CConversions::systemtime_to_string(const SYSTEMTIME* time) {
    if (!time)
        throw std::invalid_argument("Input is empty");
    return FormatText(u"%04u-%02u-%02uT%02u:%02u:%02u.%03u",
                      {time->wYear, time->wMonth, time->wDay, time->wHour, time->wMinute, time->wSecond,
                       time->wMilliseconds});
}

std::u16string CConversions::to_hex_string(std::span<const uint8_t> bytes) {
    constexpr std::u16string_view digits = u"0123456789ABCDEF";
    std::u16string text;
    text.reserve(2 * bytes.size());
    for (const uint8_t byte : bytes) {
        // The high half comes first, as to_byte_array expects: 0x3F gives "3F".
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::u16string CConversions::remove_spaces(std::u16string_view text) {
    std::u16string rest(text);
    std::erase(rest, u' ');
    return rest;
}

bool CConversions::to_bool(std::u16string_view text) {
    // Empty text is false here, while the number readers throw on it. Case matters: "True" is
    // refused.
    if (text.empty() || text == u"0" || text == u"false")
        return false;
    if (text == u"1" || text == u"true")
        return true;
    ThrowFormat();
}

int32_t CConversions::to_BOOL(std::u16string_view text) {
    if (text.empty() || text == u"0" || text == u"FALSE")
        return 0;
    if (text == u"1" || text == u"TRUE")
        return 1;
    ThrowFormat();
}

VARIANT_BOOL CConversions::bool_to_VARIANT_BOOL(bool value) { return value ? VARIANT_TRUE : VARIANT_FALSE; }
bool CConversions::VARIANT_BOOL_to_bool(VARIANT_BOOL value) { return value == VARIANT_TRUE; }

int32_t CConversions::to_long(std::u16string_view text, int radix) { return ToWhole<int32_t>(text, radix); }
int32_t CConversions::to_int(std::u16string_view text, int radix) { return ToWhole<int32_t>(text, radix); }
int16_t CConversions::to_short(std::u16string_view text, int radix) { return ToWhole<int16_t>(text, radix); }
int8_t CConversions::to_char(std::u16string_view text, int radix) { return ToWhole<int8_t>(text, radix); }
uint32_t CConversions::to_ulong(std::u16string_view text, int radix) {
    return ToWhole<uint32_t>(text, radix);
}
uint32_t CConversions::to_uint(std::u16string_view text, int radix) { return ToWhole<uint32_t>(text, radix); }
uint16_t CConversions::to_ushort(std::u16string_view text, int radix) {
    return ToWhole<uint16_t>(text, radix);
}
uint8_t CConversions::to_byte(std::u16string_view text, int radix) { return ToWhole<uint8_t>(text, radix); }
uint64_t CConversions::to_uint64(std::u16string_view text) { return ToWhole<uint64_t>(text, 10); }

double CConversions::to_double(std::u16string_view text) {
    size_t end = 0;
    const double value = to_double_prefix(text, end);
    if (end != text.size())
        ThrowFormat();
    return value;
}

int64_t CConversions::to_int64(std::u16string_view text) {
    size_t end = 0;
    // The end is dropped, so "12 ms" gives 12, where to_uint64 would throw.
    return ToPrefix<int64_t>(text, 10, end);
}

int32_t CConversions::to_long_prefix(std::u16string_view text, size_t& end, int radix) {
    return ToPrefix<int32_t>(text, radix, end);
}

double CConversions::to_double_prefix(std::u16string_view text, size_t& end) {
    if (text.empty())
        throw std::invalid_argument("Input is empty");
    const size_t spaces = CountSpaces(text);
    const Sign sign = ReadSign(text.substr(spaces));
    const auto start = text.begin() + spaces + sign.length;
    const std::string digits(start, std::find_if_not(start, text.end(), IsPartOfDecimal));
    // The sign has been taken already, and from_chars would accept a second minus, as in "+-5".
    if (digits.starts_with('-'))
        ThrowFormat();

    double value = 0;
    const auto [last, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error == std::errc::result_out_of_range)
        ThrowRange();
    if (error != std::errc())
        ThrowFormat();
    // Counts from the start of the text: in "  -2.5kg" it is 2 blanks + 1 sign + 3 characters = 6.
    end = spaces + sign.length + (last - digits.data());
    return sign.negative ? -value : value;
}

std::vector<uint8_t> CConversions::to_byte_array(std::u16string_view text, Blanks blanks) {
    // Calls itself once at most, as no spaces are left the second time. Without Ignore, a space
    // fails as a digit or makes the length odd.
    if (blanks == Blanks::Ignore && text.find(u' ') != text.npos)
        return to_byte_array(remove_spaces(text));
    if (text.size() % 2 != 0)
        throw std::invalid_argument("Invalid argument at CConversions::to_byte_array");
    std::vector<uint8_t> bytes(text.size() / 2);
    for (size_t i = 0; i < bytes.size(); ++i) {
        const auto high = DigitValue(text[2 * i]);
        const auto low = DigitValue(text[2 * i + 1]);
        // DigitValue also knows the letters after F, so 'G' (16) has to be refused here.
        if (!high || !low || *high > 15 || *low > 15)
            ThrowFormat();
        bytes[i] = static_cast<uint8_t>(*high << 4 | *low);
    }
    return bytes;
}
