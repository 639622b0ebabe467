#include "dtm/DeviceModel/parameters/DateParameter.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "platform/text/Format.h"

#include <array>
#include <optional>

namespace {
enum Part : uint32_t { Day = 0, Month = 1, Year = 2 };
constexpr uint16_t FirstYear = 1900;

struct Limits {
    int32_t least;
    int32_t greatest;
    std::u16string_view errorKey;
};

constexpr std::array<Limits, 3> PartLimits = {{
    {1, 31, u"DATETIME_PARAMETER_INVALID_FORMAT_DAYOFMONTH"},
    {1, 12, u"DATETIME_PARAMETER_INVALID_FORMAT_MONTH"},
    {1, 255, u"DATETIME_PARAMETER_INVALID_FORMAT_YEAR"},
}};

bool IsValid(Part part, int32_t value) {
    return value >= PartLimits[part].least && value <= PartLimits[part].greatest;
}

struct Date {
    int32_t year;
    int32_t month;
    int32_t day;

    bool IsValid() const {
        return ::IsValid(Year, year - FirstYear) && ::IsValid(Month, month) && ::IsValid(Day, day);
    }
};

/// Skips leading white space; empty when no digit follows.
std::optional<int32_t> TakeNumber(std::u16string_view& text, size_t mostDigits) {
    text.remove_prefix(std::min(text.find_first_not_of(u" \t\r\n"), text.size()));
    const size_t digits = std::min(text.substr(0, mostDigits).find_first_not_of(u"0123456789"),
                                   std::min(text.size(), mostDigits));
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
    const auto month = TakeDash(text) ? TakeNumber(text, 2) : std::nullopt;
    const auto day = TakeDash(text) ? TakeNumber(text, 2) : std::nullopt;
    if (!year || !month || !day)
        return std::nullopt;
    return Date{*year, *month, *day};
}
} // namespace

CDateValueWrapper::CDateValueWrapper(const CParameterBase& owner)
    // The type of a number: callers that ask for numeric parameters are given dates, too.
    : CValueWrapper(ValueType::UInt32, 3, owner) {}

std::u16string CDateValueWrapper::GetValueAsString() const {
    return FormatText(u"%04d-%02d-%02d", {GetYear(), GetMonth(), GetDay()});
}

uint8_t CDateValueWrapper::GetDay() const { return ReadPart(Day); }
uint8_t CDateValueWrapper::GetMonth() const { return ReadPart(Month); }
uint16_t CDateValueWrapper::GetYear() const { return FirstYear + ReadPart(Year); }

void CDateValueWrapper::SetDay(uint8_t day) { WritePart(Day, day); }
void CDateValueWrapper::SetMonth(uint8_t month) { WritePart(Month, month); }
void CDateValueWrapper::SetYear(uint16_t year) { WritePart(Year, year - FirstYear); }

uint8_t CDateValueWrapper::ReadPart(uint32_t part) const {
    std::array<uint8_t, 3> bytes;
    ReadValue(bytes);
    return bytes[part];
}

void CDateValueWrapper::WritePart(uint32_t part, int32_t value) {
    if (!IsValid(static_cast<Part>(part), value))
        throw TextError<std::range_error>(PartLimits[part].errorKey);
    const auto byte = static_cast<uint8_t>(value);
    if (WriteIfDifferent({&byte, 1}, part))
        Changed();
}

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
    if (!date || !date->IsValid()) {
        error = GetLanguageSupport().GetText(u"DATEPARAMETER_INVALID_DATE_FORMAT");
        return false;
    }
    m_wrapper.SetDay(static_cast<uint8_t>(date->day));
    m_wrapper.SetMonth(static_cast<uint8_t>(date->month));
    m_wrapper.SetYear(static_cast<uint16_t>(date->year));
    return true;
}
