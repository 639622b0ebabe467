// The descriptor of a text.
#pragma once

#include "ui/framework/descriptors/ParameterDescriptor.h"

class CStringParameterDescriptor final : public CParameterDescriptor {
public:
    static constexpr int32_t NO_LENGTH = -1;

    explicit CStringParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source) {
        LoadFirst(source);
    }

    bool IsPackedAscii() const { return GetValueType() == EValueType::PackedAscii; }
    /// The most characters that the parameter takes, or NO_LENGTH.
    int32_t GetStringLength() const { return m_stringLength; }

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) override;

    int32_t m_stringLength = NO_LENGTH;
};
