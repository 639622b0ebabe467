#include "platform/xml/SchemaTypes.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdint>
#include <iterator>
#include <string>
#include <type_traits>

namespace Xml {

namespace {

constexpr std::u16string_view Blanks = u" \t\r\n";

bool IsDigit(char16_t character) { return character >= u'0' && character <= u'9'; }

bool IsHexDigit(char16_t character) {
    return IsDigit(character) || (character >= u'a' && character <= u'f') ||
           (character >= u'A' && character <= u'F');
}

/// Decimal notation only: from_chars alone would take "inf" and "nan" too.
template <class Number>
bool IsNumber(std::u16string_view value) {
    if (value.starts_with(u'+') && !value.starts_with(u"+-"))
        value.remove_prefix(1);
    if (value.find_first_not_of(std::is_integral_v<Number> ? u"-0123456789" : u"-.0123456789eE") !=
        value.npos)
        return false;
    const std::string text(value.begin(), value.end());
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc{} && end == text.data() + text.size();
}

bool IsAnyText(std::u16string_view) { return true; }

bool IsBoolean(std::u16string_view value) { return value == u"0" || value == u"1"; }

bool IsHex(std::u16string_view value) {
    return value.size() % 2 == 0 && std::ranges::all_of(value, IsHexDigit);
}

/// True when the value has the form; a 0 stands for any digit, an x for any hexadecimal one.
bool HasForm(std::u16string_view value, std::u16string_view form) {
    return std::ranges::equal(value, form, [](char16_t character, char16_t expected) {
        if (expected == u'0')
            return IsDigit(character);
        return expected == u'x' ? IsHexDigit(character) : character == expected;
    });
}

bool IsUuid(std::u16string_view value) { return HasForm(value, u"xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx"); }

int NumberAt(std::u16string_view value, size_t place, size_t digits) {
    int number = 0;
    for (const char16_t digit : value.substr(place, digits))
        number = number * 10 + (digit - u'0');
    return number;
}

bool IsDate(std::u16string_view value) {
    if (!HasForm(value, u"0000-00-00"))
        return false;
    const std::chrono::year_month_day date{std::chrono::year(NumberAt(value, 0, 4)),
                                           std::chrono::month(static_cast<unsigned>(NumberAt(value, 5, 2))),
                                           std::chrono::day(static_cast<unsigned>(NumberAt(value, 8, 2)))};
    return date.ok();
}

bool IsTime(std::u16string_view value) {
    const std::u16string_view clock = value.substr(0, value.find(u'.'));
    const std::u16string_view fraction = value.substr(clock.size());
    return HasForm(clock, u"00:00:00") && NumberAt(clock, 0, 2) < 24 && NumberAt(clock, 3, 2) < 60 &&
           NumberAt(clock, 6, 2) < 60 &&
           (fraction.empty() || (fraction.size() > 1 && std::ranges::all_of(fraction.substr(1), IsDigit)));
}

bool IsDateTime(std::u16string_view value) {
    const size_t separator = value.find(u'T');
    return IsDate(value.substr(0, separator)) &&
           (separator == value.npos || IsTime(value.substr(separator + 1)));
}

/// Takes "Z" or "+01:00" off the end.
std::u16string_view WithoutZone(std::u16string_view value) {
    constexpr size_t length = 6;
    const std::u16string_view end = value.substr(value.size() - std::min(value.size(), length));
    const bool isOffset = HasForm(end, u"+00:00") || HasForm(end, u"-00:00");
    value.remove_suffix(isOffset ? length : value.ends_with(u'Z') ? 1 : 0);
    return value;
}

bool IsZonedTime(std::u16string_view value) { return IsTime(WithoutZone(value)); }

bool IsZonedDateTime(std::u16string_view value) {
    return IsDateTime(value.find(u'T') == value.npos ? value : WithoutZone(value));
}

constexpr DataType Types[] = {
    {u"string", IsAnyText, true},
    {u"uri", IsAnyText, true},
    {u"enumeration", IsAnyText, true},
    {u"id", IsAnyText, true},
    {u"idref", IsAnyText, true},
    {u"idrefs", IsAnyText, true},
    {u"nmtoken", IsAnyText, true},
    {u"nmtokens", IsAnyText, true},
    {u"entity", IsAnyText, true},
    {u"entities", IsAnyText, true},
    {u"notation", IsAnyText, true},
    {u"char", IsAnyText, true},
    {u"bin.base64", IsAnyText, true},
    {u"boolean", IsBoolean},
    {u"i1", IsNumber<int8_t>},
    {u"i2", IsNumber<int16_t>},
    {u"i4", IsNumber<int32_t>},
    {u"i8", IsNumber<int64_t>},
    {u"int", IsNumber<int64_t>},
    {u"ui1", IsNumber<uint8_t>},
    {u"ui2", IsNumber<uint16_t>},
    {u"ui4", IsNumber<uint32_t>},
    {u"ui8", IsNumber<uint64_t>},
    {u"r4", IsNumber<float>},
    {u"r8", IsNumber<double>},
    {u"float", IsNumber<double>},
    {u"number", IsNumber<double>},
    {u"fixed.14.4", IsNumber<double>},
    {u"date", IsDate},
    {u"time", IsTime},
    {u"dateTime", IsDateTime},
    {u"time.tz", IsZonedTime},
    {u"dateTime.tz", IsZonedDateTime},
    {u"bin.hex", IsHex},
    {u"uuid", IsUuid},
};

} // namespace

const DataType* FindDataType(std::u16string_view name) {
    const auto* type = std::ranges::find(Types, name, &DataType::name);
    return type == std::end(Types) ? nullptr : type;
}

bool Accepts(const DataType& type, std::u16string_view value) {
    if (!type.isText) {
        value.remove_prefix(std::min(value.find_first_not_of(Blanks), value.size()));
        value = value.substr(0, value.find_last_not_of(Blanks) + 1);
    }
    return type.accepts(value);
}

} // namespace Xml
