// Helpers that the request encoder and the reply decoder share.
#pragma once

#include "dtm/DeviceModel/commands/TransactionItem.h"
#include "dtm/DeviceModel/datasets/ValueType.h"

#include <bit>
#include <cstdint>
#include <span>

class CPrimitiveParameter;
class IVirtualMemory;

/// The parameter that the item refers to; for an indexed element that depends on current values. Throws when
/// the data set has no such parameter.
CPrimitiveParameter& FindItemParameter(const CTransactionItem& item, const IVirtualMemory& dataSet);

/// Throws unless the data set has every parameter that the items name.
void RequireParameters(std::span<const CTransactionItem> items, const IVirtualMemory& dataSet);

/// Records that the last reply lacked the value, and notifies the user interface.
void MarkUnavailable(CPrimitiveParameter& parameter, const IVirtualMemory& dataSet);

/// Whether the bytes must be reversed: HART is big-endian and the data set little-endian.
constexpr bool IsBigEndianOnWire(ValueType type) {
    return type != ValueType::PackedAscii && type != ValueType::Ascii && type != ValueType::Date;
}

/// The bits of a parameter that shares bytes with its neighbours.
struct BitField {
    uint32_t mask;

    /// The number of shared bytes.
    constexpr uint32_t Width() const { return (std::bit_width(mask) + 7) / 8; }
    constexpr uint32_t ToWire(uint32_t value) const { return value << std::countr_zero(mask) & mask; }
    constexpr uint32_t FromWire(uint32_t bits) const { return (bits & mask) >> std::countr_zero(mask); }
};
