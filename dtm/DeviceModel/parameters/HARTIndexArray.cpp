#include "dtm/DeviceModel/parameters/HARTIndexArray.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/parameters/StandardCollectionParameter.h"
#include "dtm/base/BaseException.h"

#include <algorithm>

const CArrayElement* CHARTIndexArray::FindElement(int32_t index) const {
    const auto elements = m_elements.Entries();
    const auto found = std::ranges::find(elements, index, &CArrayElement::index);
    return found == elements.end() ? nullptr : &*found;
}

void CHARTIndexArray::AddElement(const CArrayElement& element) {
    const CArrayElement* present = FindElement(element.index);
    // An element with parameter id 0 is a placeholder.
    if (present && present->parameterId != 0)
        throw TextError(u"COLLECTION_DUPLICATE_PARAMETER");
    if (!GetDataSet().GetParameter(element.parameterId))
        throw TextError(u"COLLECTION_PARAMETER_NOT_FOUND");
    m_elements.Add(element);
}

CParameterBase& CHARTIndexArray::GetElement(int32_t index) const {
    const CArrayElement* element = FindElement(index);
    CParameterBase* parameter = element ? GetDataSet().GetParameter(element->parameterId) : nullptr;
    if (!parameter)
        throw CBaseException::WithMessage(GetLanguageSupport().GetText(u"COLLECTION_PARAMETER_NOT_FOUND"));
    const int32_t inner = GetIndexValue(GetDataSet(), element->specification);
    if (inner == CIndexSpecification::NoIndex || parameter->GetParameterType() == ParameterKind::Primitive)
        return *parameter;
    return static_cast<const CCompositeParameter*>(parameter)->GetElement(inner);
}

uint32_t CHARTIndexArray::GetRawSize() const {
    if (m_elementSize != 0)
        return m_elementSize;
    for (const CArrayElement& element : m_elements.Entries()) {
        const CParameterBase* parameter = GetDataSet().GetParameter(element.parameterId);
        if (const uint32_t size = parameter ? parameter->GetRawSize() : 0)
            return size;
    }
    return 0;
}
