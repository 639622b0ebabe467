// How the value types of parameters are named and grouped in documents.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"

#include <string_view>

class CParameterBase;
class CPrimitiveParameter;

/// Value types that are described and shown alike.
enum class ValueFamily : uint8_t {
    Number,
    Enumeration,
    BitEnumeration,
    PackedAscii,
    Ascii,
    Date,
    Time,
    /// The fieldbus types that a user interface shows as plain text.
    FieldbusText,
    Other,
};

struct ValueTypeDescription {
    uint8_t code;
    std::u16string_view name;
    ValueFamily family;
};

/// Also knows the codes for which only a device's own parameter classes exist. Any other code is
/// "EUnknownValueType".
const ValueTypeDescription& DescribeValueType(ValueType type);

/// Null for no parameter, and for one without a value of its own.
CPrimitiveParameter* AsPrimitiveParameter(CParameterBase* parameter);
