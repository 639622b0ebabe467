/*
 * Turns the text value of a date, time or duration parameter into numbers. Create reads the value
 * type and picks the class. The base constructor then loads the description, which ends in
 * ReadOwnAttributes, and that hands the already stored value text to the parser for the current
 * value type. Except for the plain 64-bit time value, the parsers go through Scan, which yields
 * either a number for each field or nothing.
 */
#include "ui/framework/descriptors/DateOrTimeParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <initializer_list>

namespace {
constexpr size_t ANY_WIDTH = std::u16string_view::npos;

/// A decimal number of at most so many characters, and what must follow it.
struct Field {
    size_t width;
    // When empty, the next field may follow after blanks or directly, so only the width ends the
    // number.
    std::u16string_view separator = {};
};

/// Reads as scanf does: blanks before a number and text after the last are ignored. Empty unless all fields
/// are there.
std::vector<int32_t> Scan(std::u16string text, std::initializer_list<Field> fields) {
    // The fallback makes a failed conversion look the same as a missing field: an empty result.
    return ValueOr(std::vector<int32_t>(), [&] {
        std::vector<int32_t> numbers;
        for (const Field& field : fields) {
            text = CStringUtilities::TrimLeft(text);
            size_t end = 0;
            // The width counts from the first character after the blanks. "20245-01-01" with a
            // width of 4 gives 2024, and the "5" left over is not the "-" expected next, so the
            // whole text is refused.
            numbers.push_back(CConversions::to_long_prefix(text.substr(0, field.width), end));
            if (end == 0 || !text.substr(end).starts_with(field.separator))
                return std::vector<int32_t>();
            text.erase(0, end + field.separator.size());
        }
        return numbers;
    });
}

// Needs at least three numbers. The widths of 4 and 2 in the callers' field lists keep plain
// digits within 9999 and 99, which fit these types; wider fields could be cut off by the casts.
void SetDate(DateOrTimeFields& fields, const std::vector<int32_t>& numbers) {
    fields.year = static_cast<uint16_t>(numbers[0]);
    fields.month = static_cast<uint8_t>(numbers[1]);
    fields.day = static_cast<uint8_t>(numbers[2]);
}
} // namespace

std::unique_ptr<CDateOrTimeParameterDescriptor>
CDateOrTimeParameterDescriptor::Create(const DescriptorSource& source) {
    // The class must be known before the object exists, so the document is parsed here and once
    // more by the constructor.
    const auto controlData = FindControlData(source.description);
    if (!controlData)
        return nullptr;
    switch (ReadValueType(controlData)) {
    case EValueType::Date:
        return std::make_unique<CDateParameterDescriptor>(source);
    case EValueType::Time:
        return std::make_unique<CTimeParameterDescriptor>(source);
    case EValueType::FFTimeValue:
        return std::make_unique<CFFTimeValueParameterDescriptor>(source);
    case EValueType::FFDateAndTime:
        return std::make_unique<CFFDateTimeParameterDescriptor>(source);
    case EValueType::FFDuration:
        return std::make_unique<CFFDurationParameterDescriptor>(source);
    default:
        return nullptr;
    }
}

void CDateOrTimeParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& /*controlData*/) {
    // Follows the value type just read, not the class chosen in Create, so a refresh that brings
    // another type is parsed in that type's form.
    switch (GetValueType()) {
    case EValueType::Date:
        return ParseDate();
    case EValueType::Time:
    case EValueType::FFDuration:
        return ParseTimeOrDuration();
    case EValueType::FFTimeValue:
        return ParseTimeValue();
    case EValueType::FFDateAndTime:
        return ParseDateAndTime();
    default:
        return;
    }
}

void CDateOrTimeParameterDescriptor::ParseDate() {
    if (const auto numbers = Scan(GetValue(), {{4, u"-"}, {2, u"-"}, {2}}); !numbers.empty())
        SetDate(m_fields, numbers);
}

void CDateOrTimeParameterDescriptor::ParseTimeOrDuration() {
    // "1500-7" gives 1500 and 7: the first number ends at the "-", not at a width.
    if (const auto numbers = Scan(GetValue(), {{ANY_WIDTH, u"-"}, {ANY_WIDTH}}); !numbers.empty()) {
        m_fields.firstNumber = numbers[0];
        m_fields.secondNumber = numbers[1];
    }
}

void CDateOrTimeParameterDescriptor::ParseTimeValue() {
    // A failed conversion stores 0, whereas the other parsers then keep the earlier numbers.
    m_fields.timeValue = ValueOr(int64_t{0}, [&] { return CConversions::to_int64(GetValue()); });
}

void CDateOrTimeParameterDescriptor::ParseDateAndTime() {
    // "2024-12-31 23:59:58.250 1 0"
    const auto numbers =
        Scan(GetValue(), {{4, u"-"}, {2, u"-"}, {2}, {2, u":"}, {2, u":"}, {2, u"."}, {3}, {1}, {1}});
    // Nothing is assigned until all nine numbers are there, so a date is never combined with the
    // time of an older value.
    if (numbers.empty())
        return;
    SetDate(m_fields, numbers);
    m_fields.hour = numbers[3];
    m_fields.minute = numbers[4];
    m_fields.second = numbers[5];
    m_fields.firstNumber = numbers[6];
    m_fields.extraDigit1 = numbers[7];
    m_fields.extraDigit2 = numbers[8];
}
