// The size, limits and supported operations of each numeric value type.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"
#include "dtm/DeviceModel/parameters/NumericRange.h"

/// The typed operations of a value wrapper, as bits of a set.
enum NumberOperand : uint8_t {
    AsInt8 = 1,
    AsInt16 = 2,
    AsInt32 = 4,
    AsUInt8 = 8,
    AsUInt16 = 16,
    AsUInt32 = 32,
    AsFloat = 64,
    AsDouble = 128,
};

struct NumberType {
    ValueType type;
    uint8_t size;
    /// The smallest and the largest value of the type.
    CNumericRange limits;
    uint8_t readable;
    uint8_t writable;
};

/// The type is one of UInt8 to Double.
const NumberType& GetNumberType(ValueType type);
