/*
 * Parses typed dates and passes their parts to the date wrapper. The parser consumes the text from
 * the left, number by number, and yields a date only if all three parts are there. Ranges are
 * judged afterwards by the wrapper's CanHold, before anything is written.
 */
#include "dtm/DeviceModel/parameters/DateParameter.h"

#include "dtm/base/LanguageSupport.h"

#include <algorithm>
#include <optional>

namespace {
struct Date {
    int32_t year;
    int32_t month;
    int32_t day;
};

/// Skips leading white space; empty when no digit follows.
std::optional<int32_t> TakeNumber(std::u16string_view& text, size_t maximumDigits) {
    // If there is only white space, the search finds nothing and the minimum makes the whole text
    // go.
    text.remove_prefix(std::min(text.find_first_not_of(u" \t\r\n"), text.size()));
    // When all characters looked at are digits, the search returns npos, and the second minimum
    // supplies the count. With at most 2 digits, 123 gives 12 and leaves 3 in the text.
    const size_t digits = std::min(text.substr(0, maximumDigits).find_first_not_of(u"0123456789"),
                                   std::min(text.size(), maximumDigits));
    if (digits == 0)
        return std::nullopt;
    int32_t number = 0;
    for (const char16_t digit : text.substr(0, digits))
        number = 10 * number + (digit - u'0');
    text.remove_prefix(digits);
    return number;
}

bool TakeDash(std::u16string_view& text) {
    const bool dash = text.starts_with(u'-');
    text.remove_prefix(dash ? 1 : 0);
    return dash;
}

std::optional<Date> ParseDate(std::u16string_view text) {
    const auto year = TakeNumber(text, 4);
    // The order of these lines matters, since each call shortens the text. White space may follow
    // a dash but not precede it: 2024- 5-7 is read, 2024 -5-7 is not.
    const auto month = TakeDash(text) ? TakeNumber(text, 2) : std::nullopt;
    const auto day = TakeDash(text) ? TakeNumber(text, 2) : std::nullopt;
    if (!year || !month || !day)
        return std::nullopt;
    return Date{*year, *month, *day};
}
} // namespace

CDateParameter::CDateParameter(IVirtualMemory& dataSet, int32_t id, std::u16string_view name)
    : CPrimitiveParameter(ValueType::Date, dataSet, id, name)
    , m_wrapper(*this) {}

void CDateParameter::ApplyDefaultValue() {
    m_wrapper.SetMonth(1);
    m_wrapper.SetYear(2000);
    m_wrapper.SetDay(1);
}

bool CDateParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    const auto date = ParseDate(text);
    if (!date || !CDateValueWrapper::CanHold(date->year, date->month, date->day)) {
        // Who picked a date from a calendar is not to be asked for a format.
        const bool onlyYearIsWrong = date && CDateValueWrapper::CanHold(2000, date->month, date->day);
        error = GetLanguageSupport().GetText(onlyYearIsWrong ? u"DATETIME_PARAMETER_INVALID_FORMAT_YEAR"
                                                             : u"DATEPARAMETER_INVALID_DATE_FORMAT");
        return false;
    }
    // The setters write part by part and throw on a bad one, so the check above has to cover all
    // three first. It also makes the casts lossless.
    m_wrapper.SetDay(static_cast<uint8_t>(date->day));
    m_wrapper.SetMonth(static_cast<uint8_t>(date->month));
    m_wrapper.SetYear(static_cast<uint16_t>(date->year));
    return true;
}
