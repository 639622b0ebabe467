// The types of parameter values, by the numbers that the user interfaces' documents carry.
#pragma once

#include <cstdint>

enum class ValueType : uint8_t {
    UInt8 = 10,
    UInt16 = 11,
    UInt24 = 12,
    UInt32 = 13,
    Int8 = 18,
    Int16 = 19,
    Int24 = 20,
    Int32 = 21,
    Float = 50,
    Double = 51,
    Enum8 = 60,
    Enum16 = 61,
    Enum24 = 62,
    Enum32 = 63,
    BitEnum8 = 70,
    BitEnum16 = 71,
    BitEnum24 = 72,
    BitEnum32 = 73,
    PackedAscii = 80,
    Ascii = 81,
    Date = 90,
};

constexpr bool IsNumericType(ValueType type) { return static_cast<uint8_t>(type) < 60; }
/// The integer type in which an enumeration or a bit enumeration is stored.
constexpr ValueType UnsignedOfSameWidth(ValueType type) {
    return static_cast<ValueType>(static_cast<uint8_t>(ValueType::UInt8) + static_cast<uint8_t>(type) % 10);
}
constexpr bool IsFloatingType(ValueType type) {
    return type == ValueType::Float || type == ValueType::Double;
}
constexpr bool IsSignedType(ValueType type) { return static_cast<uint8_t>(type) > 17 && IsNumericType(type); }
