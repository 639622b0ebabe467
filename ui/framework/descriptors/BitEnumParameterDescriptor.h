// The descriptor of a set of flags.
#pragma once

#include "ui/framework/controls/BitEnumerator.h"
#include "ui/framework/descriptors/ParameterDescriptor.h"

// Offers a parameter's flags as a list in the order they were read, and their texts by mask.
class CBitEnumParameterDescriptor final : public CParameterDescriptor {
public:
    explicit CBitEnumParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source) {
        // Called here because a virtual call from the base's constructor would not reach this
        // class's ReadOwnAttributes, and the members it fills would not exist yet.
        LoadFirst(source);
    }

    const std::vector<CBitEnumerator>& GetBitEnumerators() const { return m_bits; }
    int32_t GetBitEnumeratorCount() const { return static_cast<int32_t>(m_bits.size()); }

    // By the flag's mask; a mask without a flag has empty texts.
    std::u16string GetBitLabel(uint32_t bitValue) const { return TextOrEmpty(m_labels, bitValue); }
    std::u16string GetBitTooltip(uint32_t bitValue) const { return TextOrEmpty(m_tooltips, bitValue); }
    const std::map<uint32_t, std::u16string>& GetLabelsByValue() const { return m_labels; }
    const std::map<uint32_t, std::u16string>& GetTooltipsByValue() const { return m_tooltips; }

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) override;

    std::map<uint32_t, std::u16string> m_labels;
    std::map<uint32_t, std::u16string> m_tooltips;
    // Can hold more entries than the maps, which have one for each distinct mask.
    std::vector<CBitEnumerator> m_bits;
};
