#include "dtm/DeviceModel/parameters/NumberType.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace {
constexpr double LargestFloat = std::numeric_limits<float>::max();

constexpr NumberType Types[] = {
    {.type = ValueType::UInt8,
     .size = 1,
     .limits = {0, 255},
     .readable = AsInt32 | AsUInt8 | AsUInt16 | AsUInt32 | AsDouble,
     .writable = AsInt8 | AsUInt8 | AsUInt32},
    {.type = ValueType::UInt16,
     .size = 2,
     .limits = {0, 65535},
     .readable = AsUInt16 | AsUInt32 | AsDouble,
     .writable = AsInt8 | AsUInt8 | AsUInt16},
    {.type = ValueType::UInt24,
     .size = 3,
     .limits = {0, 16777215},
     .readable = AsUInt32 | AsDouble,
     .writable = AsInt8 | AsUInt8 | AsUInt16 | AsUInt32},
    {.type = ValueType::UInt32,
     .size = 4,
     .limits = {0, 4294967295},
     .readable = AsUInt32 | AsDouble,
     .writable = AsInt8 | AsUInt8 | AsUInt16 | AsUInt32},
    {.type = ValueType::Int8,
     .size = 1,
     .limits = {-128, 127},
     .readable = AsInt8 | AsInt16 | AsInt32 | AsDouble,
     .writable = AsInt8 | AsInt32},
    {.type = ValueType::Int16,
     .size = 2,
     .limits = {-32768, 32767},
     .readable = AsInt16 | AsInt32 | AsDouble,
     .writable = AsInt8 | AsInt16 | AsUInt8},
    {.type = ValueType::Int24,
     .size = 3,
     .limits = {-8388608, 8388607},
     .readable = AsInt32 | AsDouble,
     .writable = AsInt8 | AsInt16 | AsInt32},
    {.type = ValueType::Int32,
     .size = 4,
     .limits = {-2147483648.0, 2147483647},
     .readable = AsInt32 | AsDouble,
     .writable = AsInt8 | AsInt16 | AsInt32 | AsUInt8 | AsUInt16},
    {.type = ValueType::Float,
     .size = 4,
     .limits = {-LargestFloat, LargestFloat},
     .readable = AsFloat | AsDouble,
     .writable = AsInt8 | AsInt16 | AsUInt8 | AsFloat},
    {.type = ValueType::Double,
     .size = 8,
     .limits = {},
     .readable = AsDouble,
     .writable = AsInt8 | AsInt16 | AsUInt8 | AsFloat | AsDouble},
};
} // namespace

const NumberType& GetNumberType(ValueType type) {
    const auto found = std::ranges::find(Types, type, &NumberType::type);
    if (found == std::end(Types))
        throw std::invalid_argument("Not a numeric value type");
    return *found;
}
