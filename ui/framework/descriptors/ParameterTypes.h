// The types of a parameter, as a `ControlData` element names them.
#pragma once

#include <cstdint>
#include <string_view>

/// Whole numbers of more than 32 bits count as unknown here.
enum class EValueType : int32_t {
    Unknown = 0,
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
    Time = 91,
    FFOctet = 100,
    FFBitString = 101,
    FFVisible = 102,
    FFTimeValue = 103,
    FFDateAndTime = 104,
    FFDuration = 105,
    FFValueArray = 106,
    Boolean = 110,
};

enum class eParameterType : int32_t {
    Unspecified = 0,
    Primitive = 1,
    ReferenceArray = 2,
    ValueStruct = 3,
    ReferenceStruct = 4,
};

/// Both ignore the case of letters and throw std::runtime_error for a name that they do not know.
EValueType StringToValueType(std::u16string_view name);
eParameterType StringToParameterType(std::u16string_view name);
