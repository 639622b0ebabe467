#include "dtm/DeviceModel/parameters/NumericParameter.h"

#include "dtm/DeviceModel/parameters/NumberText.h"
#include "dtm/DeviceModel/parameters/NumberType.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/StringUtilities.h"
#include "platform/text/Format.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

struct CNumericParameter::Options {
    std::vector<CNumericRange> ranges;
    std::u16string_view editFormat;
    double scale = 1.0;
    double offset = 0.0;
    double defaultValue = 0.0;
};

CNumericParameter::CNumericParameter(ValueType type, IVirtualMemory& dataSet, int32_t id,
                                     std::u16string_view name)
    : CPrimitiveParameter(type, dataSet, id, name)
    , m_wrapper(type, *this) {}

CNumericParameter::~CNumericParameter() = default;

const CNumericParameter::Options& CNumericParameter::GetOptions() const {
    static const Options none;
    return m_options ? *m_options : none;
}

CNumericParameter::Options& CNumericParameter::ChangeOptions() {
    if (!m_options)
        m_options = std::make_unique<Options>();
    return *m_options;
}

template <class Value>
void CNumericParameter::SetOption(Value Options::*member, Value value) {
    if (GetOptions().*member != value)
        ChangeOptions().*member = value;
}

void CNumericParameter::AddRange(const CNumericRange& range) { ChangeRanges().push_back(range); }
void CNumericParameter::SetRange(const CNumericRange& range) { ChangeRanges() = {range}; }

void CNumericParameter::SetFullTypeRange() {
    if (m_options)
        m_options->ranges.clear();
    m_hasTypeRange = true;
}

std::vector<CNumericRange>& CNumericParameter::ChangeRanges() {
    auto& ranges = ChangeOptions().ranges;
    if (std::exchange(m_hasTypeRange, false))
        ranges = {GetNumberType(GetValueType()).limits};
    return ranges;
}

void CNumericParameter::SetMinimum(double value, size_t index) { RangeAt(index).minimum = value; }
void CNumericParameter::SetMaximum(double value, size_t index) { RangeAt(index).maximum = value; }

CNumericRange& CNumericParameter::RangeAt(size_t index) {
    auto& ranges = ChangeRanges();
    if (ranges.empty() && index == 0)
        ranges.emplace_back();
    return ranges.at(index);
}

std::span<const CNumericRange> CNumericParameter::GetRanges() const {
    if (m_hasTypeRange)
        return {&GetNumberType(GetValueType()).limits, 1};
    return GetOptions().ranges;
}

bool CNumericParameter::IsInRange(double rawValue) const {
    const bool floating = IsFloatingType(GetValueType());
    if (!GetNumberType(GetValueType()).limits.Contains(floating ? rawValue : std::trunc(rawValue)))
        return false;
    const auto ranges = GetRanges();
    return ranges.empty() ||
           std::ranges::any_of(ranges, [=](const auto& range) { return range.Contains(rawValue); });
}

bool CNumericParameter::IsFullTypeRange() const {
    const auto ranges = GetRanges();
    return ranges.empty() || (ranges.size() == 1 && ranges.front() == GetNumberType(GetValueType()).limits);
}

bool CNumericParameter::CheckValue(std::u16string& error) const {
    if (IsValueInRange())
        return CheckCondition(error);
    error = GetRangeErrorText();
    return false;
}

CNumericRange CNumericParameter::GetFirstRange() const {
    return GetRanges().empty() ? CNumericRange() : GetRanges().front();
}

std::u16string CNumericParameter::GetMinimumText() const { return GetMinimumText(GetFirstRange()); }
std::u16string CNumericParameter::GetMaximumText() const { return GetMaximumText(GetFirstRange()); }

std::u16string CNumericParameter::GetMinimumText(const CNumericRange& range) const {
    return range.minimum == CNumericRange::OpenMinimum
               ? CConversions::double_to_string(GetNumberType(GetValueType()).limits.minimum)
               : FormatLimit(range.minimum);
}

std::u16string CNumericParameter::GetMaximumText(const CNumericRange& range) const {
    return range.maximum == CNumericRange::OpenMaximum
               ? CConversions::double_to_string(GetNumberType(GetValueType()).limits.maximum)
               : FormatLimit(range.maximum);
}

std::u16string CNumericParameter::FormatLimit(double rawValue) const {
    return FormatNumber(ToEngineeringValue(rawValue), GetValueType(), m_displayFormat);
}

std::u16string CNumericParameter::GetRangeErrorText() const {
    const CNumericRange& type = GetNumberType(GetValueType()).limits;
    const CNumericRange range = GetFirstRange();
    return FormatText(GetLanguageSupport().GetText(u"EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE"),
                      {ToEngineeringValue(std::max(range.minimum, type.minimum)),
                       ToEngineeringValue(std::min(range.maximum, type.maximum))});
}

std::u16string_view CNumericParameter::GetEditFormat() const { return GetOptions().editFormat; }
void CNumericParameter::SetEditFormat(std::u16string_view format) { SetOption(&Options::editFormat, format); }

double CNumericParameter::GetScale() const { return GetOptions().scale; }
void CNumericParameter::SetScale(double scale) { SetOption(&Options::scale, scale); }
double CNumericParameter::GetOffset() const { return GetOptions().offset; }
void CNumericParameter::SetOffset(double offset) { SetOption(&Options::offset, offset); }

double CNumericParameter::ToRawValue(double engineeringValue) const {
    return (engineeringValue - GetOffset()) / GetScale();
}

double CNumericParameter::ToEngineeringValue(double rawValue) const {
    return rawValue * GetScale() + GetOffset();
}

void CNumericParameter::SetDefaultValue(double value) { SetOption(&Options::defaultValue, value); }

void CNumericParameter::ApplyDefaultValue() {
    std::u16string dropped;
    SetFromEngineeringValue(CConversions::double_to_string(GetOptions().defaultValue), dropped);
}

std::u16string CNumericParameter::GetEngineeringValue() const {
    const double value = GetEngineeringNumber();
    if (std::isnan(value))
        return u"-/-";
    if (std::isinf(value) && value > 0)
        return u">>>";
    return FormatNumber(value, GetValueType(), m_displayFormat);
}

bool CNumericParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    // What the device has told may have more digits than its text.
    if (IsReadable() && IsValueInRange() && !std::isnan(GetEngineeringNumber()) &&
        CStringUtilities::Trim(text) == GetEngineeringValue())
        return true;
    const auto rawValue = ParseRawValue(text);
    if (!rawValue) {
        error = GetLanguageSupport().GetText(u"EDMERROR_INVALID_NUMBER_FORMAT");
        return false;
    }
    if (!IsInRange(*rawValue)) {
        error = GetRangeErrorText();
        return false;
    }
    m_wrapper.Store(*rawValue);
    return true;
}

std::optional<double> CNumericParameter::ParseRawValue(std::u16string_view text) const {
    try {
        const double value = ToRawValue(CConversions::to_double(CStringUtilities::Trim(text)));
        if (std::isnan(value))
            return std::nullopt;
        return GetValueType() == ValueType::Float ? static_cast<float>(value) : value;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}
