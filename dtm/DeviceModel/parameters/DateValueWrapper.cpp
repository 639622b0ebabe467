/*
 * Stores a date as three bytes, for day, month and year, and checks each part by itself on
 * writing. Reading does not check: a field of zeros reads as 1900-00-00.
 */
#include "dtm/DeviceModel/parameters/DateValueWrapper.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "platform/text/Format.h"

#include <array>

namespace {
// Each value is both the offset of the byte in the field and the index into PartLimits, so the two
// orders must stay the same.
enum Part : uint32_t { Day = 0, Month = 1, Year = 2 };
// The year byte counts from here: 1 is 1901, 124 is 2024 and 255 is 2155.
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
} // namespace

CDateValueWrapper::CDateValueWrapper(const CParameterBase& owner)
    // A numeric type, because callers that ask for numeric parameters expect dates too.
    : CValueWrapper(ValueType::UInt32, 3, owner) {}

bool CDateValueWrapper::CanHold(int32_t year, int32_t month, int32_t day) {
    return IsValid(Year, year - FirstYear) && IsValid(Month, month) && IsValid(Day, day);
}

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
    // Checked as int32_t, before the cast to a byte: 2156 arrives as 256 and is refused, not
    // stored as 0, and 1890 arrives as -10.
    if (!IsValid(static_cast<Part>(part), value))
        throw TextError<std::range_error>(PartLimits[part].errorKey);
    const auto byte = static_cast<uint8_t>(value);
    // Writes this one byte only, so setting a whole date can report up to three changes, with
    // mixed dates in between.
    if (WriteIfDifferent({&byte, 1}, part))
        Changed();
}
