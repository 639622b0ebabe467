// An array whose elements are addressed by a number, as commands address table entries.
#pragma once

#include "dtm/DeviceModel/parameters/CompositeParameter.h"
#include "dtm/DeviceModel/parameters/EntryList.h"
#include "dtm/DeviceModel/parameters/IndexSpecification.h"

/// If the element is itself an array or a collection, the specification selects within it. Without an index
/// the element resolves to its parameter.
struct CArrayElement {
    int32_t index;
    int32_t parameterId;
    CIndexSpecification specification = {};
    std::u16string_view name = {};
    std::u16string_view labelKey = {};
};

class CHARTIndexArray final : public CCompositeParameter {
public:
    CHARTIndexArray(IVirtualMemory& dataSet, int32_t id, std::u16string_view name)
        : CCompositeParameter(ParameterKind::HartIndexArray, dataSet, id, name) {}

    /// The parameter must be in the data set. Throws std::runtime_error for an index that is taken.
    void AddElement(const CArrayElement& element);
    /// Uses a static list, in which every index occurs once.
    void SetElements(std::span<const CArrayElement> elements) { m_elements.Use(elements); }
    uint32_t GetElementCount() const { return static_cast<uint32_t>(m_elements.Entries().size()); }

    CParameterBase& GetElement(int32_t index) const override;

    /// The size that was set, else that of the first element with a value.
    uint32_t GetRawSize() const override;
    void SetElementSize(uint32_t size) { m_elementSize = size; }

private:
    const CArrayElement* FindElement(int32_t index) const;

    CEntryList<CArrayElement> m_elements;
    uint32_t m_elementSize = 0;
};
