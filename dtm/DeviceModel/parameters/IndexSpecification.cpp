#include "dtm/DeviceModel/parameters/IndexSpecification.h"

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/parameters/CompositeParameter.h"

int32_t GetIndexValue(const IVirtualMemory& dataSet, const CIndexSpecification& specification) {
    if (!specification.isParameter || specification.value == CIndexSpecification::NoIndex)
        return specification.value;
    const CPrimitiveParameter& index = dataSet.GetPrimitiveParameter(specification.value);
    return static_cast<int32_t>(index.GetValueWrapper().GetRawNumber());
}

CParameterBase* ResolveIndexedParameter(int32_t id, const IVirtualMemory& dataSet,
                                        std::span<const CIndexSpecification> specifications) {
    CParameterBase* parameter = dataSet.GetParameter(id);
    for (const CIndexSpecification& specification : specifications) {
        if (!parameter || parameter->GetParameterType() == ParameterKind::Primitive)
            break;
        const auto& composite = static_cast<const CCompositeParameter&>(*parameter);
        parameter = &composite.GetElement(GetIndexValue(dataSet, specification));
    }
    return parameter;
}
