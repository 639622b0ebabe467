// The descriptor of a number.
#pragma once

#include "ui/framework/descriptors/ParameterDescriptor.h"

class CNumericParameterDescriptor final : public CParameterDescriptor {
public:
    explicit CNumericParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source) {
        LoadFirst(source);
    }

    /// As the DTM wrote them; empty for none.
    const std::u16string& GetMin() const { return m_min; }
    const std::u16string& GetMax() const { return m_max; }
    /// In bytes; -1 when the value type is no number.
    int32_t GetValueSize() const;

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) override;

    std::u16string m_min;
    std::u16string m_max;
};
