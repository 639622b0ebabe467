// The descriptors of dates, times and the time forms of the fieldbus.
#pragma once

#include "ui/framework/descriptors/ParameterDescriptor.h"

#include <memory>

/// Each value type fills its own part of them.
struct DateOrTimeFields {
    // A date, and a date with time.
    uint16_t year = 0;
    uint8_t month = 1;
    uint8_t day = 1;
    // A date with time; its milliseconds are the first number.
    int32_t hour = 0;
    int32_t minute = 0;
    int32_t second = 0;
    int32_t extraDigit1 = 0;
    int32_t extraDigit2 = 0;
    // A time, and a duration.
    int32_t firstNumber = 0;
    int32_t secondNumber = 0;
    // A time value.
    int64_t timeValue = 0;

    bool operator==(const DateOrTimeFields&) const = default;
};

/// Takes the value text apart according to the value type of the latest description. A text of another form
/// leaves the fields as they were.
class CDateOrTimeParameterDescriptor : public CParameterDescriptor {
public:
    /// The class below that belongs to the description's value type; null when there is none.
    static std::unique_ptr<CDateOrTimeParameterDescriptor> Create(const DescriptorSource& source);

    explicit CDateOrTimeParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source) {
        LoadFirst(source);
    }

    const DateOrTimeFields& GetFields() const { return m_fields; }

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) final;
    void ParseDate();
    void ParseTimeOrDuration();
    void ParseTimeValue();
    void ParseDateAndTime();

    DateOrTimeFields m_fields;
};

/// Adds only a type of its own, which a page can test for with dynamic_cast.
template <EValueType>
class CDateOrTimeDescriptorOf final : public CDateOrTimeParameterDescriptor {
public:
    using CDateOrTimeParameterDescriptor::CDateOrTimeParameterDescriptor;
};

using CDateParameterDescriptor = CDateOrTimeDescriptorOf<EValueType::Date>;
using CTimeParameterDescriptor = CDateOrTimeDescriptorOf<EValueType::Time>;
using CFFTimeValueParameterDescriptor = CDateOrTimeDescriptorOf<EValueType::FFTimeValue>;
using CFFDateTimeParameterDescriptor = CDateOrTimeDescriptorOf<EValueType::FFDateAndTime>;
using CFFDurationParameterDescriptor = CDateOrTimeDescriptorOf<EValueType::FFDuration>;
