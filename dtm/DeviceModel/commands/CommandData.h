// What the coders of requests and replies share: which parameter an item means, and how its bytes lie on the
// line.
#pragma once

#include "dtm/DeviceModel/commands/TransactionItem.h"
#include "dtm/DeviceModel/datasets/ValueType.h"

#include <bit>
#include <cstdint>
#include <span>

class CPrimitiveParameter;
class IVirtualMemory;

/// The parameter that the item means now: the path of an indexed element may go by current values. Throws
/// when the data set has none.
CPrimitiveParameter& FindItemParameter(const CTransactionItem& item, const IVirtualMemory& dataSet);

/// Throws unless the data set has every parameter that the items name.
void RequireParameters(std::span<const CTransactionItem> items, const IVirtualMemory& dataSet);

/// The last reply did not bring the value; the user interface is told.
void MarkUnavailable(CPrimitiveParameter& parameter, const IVirtualMemory& dataSet);

/// Whether the device sends the most significant byte first, where the data set keeps it last.
constexpr bool IsBigEndianOnWire(ValueType type) {
    return type != ValueType::PackedAscii && type != ValueType::Ascii && type != ValueType::Date;
}

/// The bits of a parameter that shares bytes with its neighbours.
struct BitField {
    uint32_t mask;

    /// The bytes that the parameter shares.
    constexpr uint32_t Width() const { return (std::bit_width(mask) + 7) / 8; }
    constexpr uint32_t ToWire(uint32_t value) const { return value << std::countr_zero(mask) & mask; }
    constexpr uint32_t FromWire(uint32_t bits) const { return (bits & mask) >> std::countr_zero(mask); }
};
