// The descriptor of a fieldbus array of values, which can also write them.
#pragma once

#include "ui/framework/descriptors/ParameterDescriptor.h"

#include <span>

/// As the description has it; the value is in hex.
struct ValueArrayElement {
    std::u16string index;
    std::u16string value;
    std::u16string description;
};

class CFFValueArrayParameterDescriptor final : public CParameterDescriptor {
public:
    using Bytes = std::span<const uint8_t>;
    struct ElementWrite {
        int32_t index;
        Bytes bytes;
    };

    explicit CFFValueArrayParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source)
        , m_descriptionText(source.description)
        , m_writeViewMode(source.viewMode) {
        LoadFirst(source);
    }

    const std::vector<ValueArrayElement>& GetElements() const { return m_elements; }
    int32_t GetElementCount() const { return static_cast<int32_t>(m_elements.size()); }
    const std::u16string& GetElementType() const { return m_elementType; }
    const std::u16string& GetArrayValueType() const { return m_arrayValueType; }
    /// The one that the descriptor was made from.
    const std::u16string& GetDescriptionText() const { return m_descriptionText; }

    // These write to the data set that the descriptor was made for, and tell whether the DTM accepted. With
    // an index outside the array nothing is written. A failed call throws its COM error.
    bool SetElement(int32_t index, Bytes bytes);
    bool SetElements(std::span<const ElementWrite> writes);
    /// Every element gets the same bytes.
    bool SetAllElements(Bytes bytes);
    // Both refuse a text that is not hex, or does not have as many digits for each element as the first has
    // now.
    bool SetElementFromHex(int32_t index, std::u16string_view hex);
    bool SetAllElementsFromHex(std::u16string_view hex);

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) override;
    /// Writes so many elements, from the first index on.
    bool SetFromHex(int32_t firstIndex, size_t count, std::u16string_view hex);
    /// The count, then each index with its bytes: "2;0:0A;3:FF;".
    static std::u16string BuildWriteText(std::span<const ElementWrite> writes);
    bool WriteText(std::u16string_view text);

    std::u16string m_elementType;
    std::u16string m_arrayValueType;
    std::vector<ValueArrayElement> m_elements;
    std::u16string m_descriptionText;
    ViewMode m_writeViewMode;
};
