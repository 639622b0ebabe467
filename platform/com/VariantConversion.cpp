#include "platform/com/ComError.h"
#include "platform/com/Variant.h"
#include "platform/text/Utf.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <limits>

namespace {
// Represents every numeric type exactly.
using Number = long double;
static_assert(std::numeric_limits<Number>::digits >= 64);

constexpr Number MoneyUnit = 10000;
constexpr std::chrono::sys_days DateOrigin = std::chrono::year(1899) / 12 / 30;
constexpr double EarliestDate = -657434;
constexpr double EndOfDates = 2958466;
constexpr int SecondsOfDay = 86400;

[[noreturn]] void Mismatch() { throw _com_error(DISP_E_TYPEMISMATCH); }
[[noreturn]] void Overflow() { throw _com_error(DISP_E_OVERFLOW); }

std::string Trimmed(std::u16string_view text) {
    constexpr auto blanks = u" \t\r\n";
    const size_t first = std::min(text.find_first_not_of(blanks), text.size());
    const size_t last = text.find_last_not_of(blanks) + 1;
    return ToUtf8(text.substr(first, last - first));
}

Number ReadNumber(std::u16string_view text) {
    const std::string trimmed = Trimmed(text);
    const size_t sign = trimmed.starts_with('+') || trimmed.starts_with('-') ? 1 : 0;
    // "inf" and "nan" are rejected.
    if (trimmed.find_first_of(".0123456789") != sign)
        Mismatch();
    const char* const begin = trimmed.data() + (trimmed.starts_with('+') ? 1 : 0);
    const char* const end = trimmed.data() + trimmed.size();

    const auto read = [&](auto& value) {
        const auto [stop, error] = std::from_chars(begin, end, value);
        return stop == end && error == std::errc();
    };
    int64_t whole = 0;
    uint64_t positive = 0;
    if (read(whole))
        return whole;
    if (read(positive))
        return positive;
    double real = 0;
    const auto [stop, error] = std::from_chars(begin, end, real);
    if (stop != end || error == std::errc::invalid_argument)
        Mismatch();
    if (error == std::errc::result_out_of_range)
        Overflow();
    return real;
}

bool IsDate(std::string_view text) {
    constexpr std::string_view form = "0000-00-00 00:00:00";
    const auto matches = [](char c, char expected) {
        return expected == '0' ? c >= '0' && c <= '9' : c == expected || (expected == ' ' && c == 'T');
    };
    return (text.size() == 10 || text.size() == 16 || text.size() == 19) &&
           std::equal(text.begin(), text.end(), form.begin(), matches);
}

double ReadDate(std::u16string_view source) {
    const std::string text = Trimmed(source);
    if (!IsDate(text))
        Mismatch();
    const auto part = [&](size_t start, size_t length) {
        int value = 0;
        if (start < text.size())
            std::from_chars(text.data() + start, text.data() + start + length, value);
        return value;
    };
    const auto date = std::chrono::year(part(0, 4)) / part(5, 2) / part(8, 2);
    const int hour = part(11, 2);
    const int minute = part(14, 2);
    const int second = part(17, 2);
    if (!date.ok() || hour > 23 || minute > 59 || second > 59)
        Mismatch();
    const auto days = static_cast<double>((std::chrono::sys_days(date) - DateOrigin).count());
    const double time = ((hour * 60 + minute) * 60 + second) / double(SecondsOfDay);
    return days < 0 ? days - time : days + time;
}

std::string WriteDate(double date) {
    if (!(date >= EarliestDate && date < EndOfDates))
        Overflow();
    auto days = static_cast<int>(date);
    auto seconds = static_cast<int>(std::lround(std::abs(date - days) * SecondsOfDay));
    if (seconds == SecondsOfDay) {
        ++days;
        seconds = 0;
    }
    const std::chrono::year_month_day day(DateOrigin + std::chrono::days(days));
    std::string text =
        fmt::format("{:04}-{:02}-{:02}", int(day.year()), unsigned(day.month()), unsigned(day.day()));
    if (seconds)
        text += fmt::format(" {:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return text;
}

std::string WriteMoney(int64_t amount) {
    std::string text = fmt::format("{:.4f}", amount / MoneyUnit);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text;
}

Number NumberOf(const VARIANT& value) {
    switch (value.vt) {
    case VT_EMPTY:
        return 0;
    case VT_I1:
        return value.cVal;
    case VT_UI1:
        return value.bVal;
    case VT_I2:
        return value.iVal;
    case VT_UI2:
        return value.uiVal;
    case VT_I4:
    case VT_INT:
        return value.lVal;
    case VT_UI4:
    case VT_UINT:
        return value.ulVal;
    case VT_I8:
        return value.llVal;
    case VT_UI8:
        return value.ullVal;
    case VT_R4:
        return value.fltVal;
    case VT_R8:
        return value.dblVal;
    case VT_CY:
        return value.cyVal / MoneyUnit;
    case VT_DATE:
        return value.date;
    case VT_BOOL:
        return value.boolVal;
    case VT_BSTR:
        return ReadNumber(TextOf(value.bstrVal));
    default:
        Mismatch();
    }
}

std::string TextOfValue(const VARIANT& value) {
    switch (value.vt) {
    case VT_EMPTY:
        return {};
    case VT_R4:
        return fmt::format("{:.7G}", value.fltVal);
    case VT_R8:
        return fmt::format("{:.15G}", value.dblVal);
    case VT_CY:
        return WriteMoney(value.cyVal);
    case VT_DATE:
        return WriteDate(value.date);
    default:
        return fmt::format("{:.0f}", NumberOf(value));
    }
}

template <class Whole>
Whole Rounded(Number number) {
    const Number whole = std::nearbyint(number);
    // The negated form also rejects NaN.
    if (!(whole >= std::numeric_limits<Whole>::min() && whole <= std::numeric_limits<Whole>::max()))
        Overflow();
    return static_cast<Whole>(whole);
}

float ToFloat(Number number) {
    if (std::isfinite(number) && std::abs(number) > std::numeric_limits<float>::max())
        Overflow();
    return static_cast<float>(number);
}

double ToDate(const VARIANT& value) {
    if (value.vt == VT_BSTR)
        return ReadDate(TextOf(value.bstrVal));
    const auto date = static_cast<double>(NumberOf(value));
    if (!(date >= EarliestDate && date < EndOfDates))
        Overflow();
    return date;
}

VARIANT_BOOL ToBool(const VARIANT& value) {
    if (value.vt == VT_BSTR) {
        std::string text = Trimmed(TextOf(value.bstrVal));
        std::transform(text.begin(), text.end(), text.begin(),
                       [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
        if (text == "true")
            return VARIANT_TRUE;
        if (text == "false")
            return VARIANT_FALSE;
    }
    return NumberOf(value) != 0 ? VARIANT_TRUE : VARIANT_FALSE;
}
} // namespace

Variant Variant::As(VARTYPE kind) const {
    if (kind == m_value.vt)
        return *this;
    if (kind == VT_BSTR)
        return Variant(FromUtf8(TextOfValue(m_value)));

    VARIANT value;
    value.vt = kind;
    switch (kind) {
    case VT_EMPTY:
        break;
    case VT_I1:
        value.cVal = Rounded<int8_t>(NumberOf(m_value));
        break;
    case VT_UI1:
        value.bVal = Rounded<uint8_t>(NumberOf(m_value));
        break;
    case VT_I2:
        value.iVal = Rounded<int16_t>(NumberOf(m_value));
        break;
    case VT_UI2:
        value.uiVal = Rounded<uint16_t>(NumberOf(m_value));
        break;
    case VT_I4:
    case VT_INT:
        value.lVal = Rounded<int32_t>(NumberOf(m_value));
        break;
    case VT_UI4:
    case VT_UINT:
        value.ulVal = Rounded<uint32_t>(NumberOf(m_value));
        break;
    case VT_I8:
        value.llVal = Rounded<int64_t>(NumberOf(m_value));
        break;
    case VT_UI8:
        value.ullVal = Rounded<uint64_t>(NumberOf(m_value));
        break;
    case VT_R4:
        value.fltVal = ToFloat(NumberOf(m_value));
        break;
    case VT_R8:
        value.dblVal = static_cast<double>(NumberOf(m_value));
        break;
    case VT_CY:
        value.cyVal = Rounded<int64_t>(NumberOf(m_value) * MoneyUnit);
        break;
    case VT_DATE:
        value.date = ToDate(m_value);
        break;
    case VT_BOOL:
        value.boolVal = ToBool(m_value);
        break;
    default:
        Mismatch();
    }
    return Attach(value);
}

std::u16string Variant::Text() const {
    return m_value.vt == VT_BSTR ? std::u16string(TextOf(m_value.bstrVal)) : FromUtf8(TextOfValue(m_value));
}
