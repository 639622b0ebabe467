// A parameter whose bits are flags with meanings of their own.
#pragma once

#include "dtm/DeviceModel/parameters/CodedParameter.h"

/// How a user interface shows the bits.
enum class BitEnumStyle : uint8_t { CheckBoxes = 0, Lamps = 1 };

/// Any combination of bits is accepted, also of bits without an entry.
class CBitEnumParameter final : public CCodedParameter {
public:
    /// The type is one of BitEnum8 to BitEnum32.
    CBitEnumParameter(ValueType type, IVirtualMemory& dataSet, int32_t id, std::u16string_view name)
        : CCodedParameter(type, dataSet, id, name) {}

    /// The status class of the bit's entry; 2 for a bit without one.
    int32_t GetBitStatus(uint32_t value) const;
    /// Throws std::runtime_error for an index not below the count of entries.
    uint32_t GetBitValueAtIndex(uint32_t index) const;

    BitEnumStyle GetDisplayStyle() const { return m_style; }
    void SetDisplayStyle(BitEnumStyle style) { m_style = style; }

    /// The default, else 0.
    void ApplyDefaultValue() override { StoreCutToWidth(GetDefaultValue().value_or(0)); }

private:
    bool Accepts(uint32_t) const override { return true; }

    BitEnumStyle m_style = BitEnumStyle::CheckBoxes;
};
