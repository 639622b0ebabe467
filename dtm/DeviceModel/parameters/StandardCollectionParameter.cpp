#include "dtm/DeviceModel/parameters/StandardCollectionParameter.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"

#include <algorithm>

const CCollectionMember* CStandardCollectionParameter::FindMember(int32_t memberId) const {
    const auto members = m_members.Entries();
    const auto found = std::ranges::find(members, memberId, &CCollectionMember::memberId);
    return found == members.end() ? nullptr : &*found;
}

void CStandardCollectionParameter::AddMember(const CCollectionMember& member) {
    if (FindMember(member.memberId))
        throw TextError(u"COLLECTION_DUPLICATE_PARAMETER");
    m_members.Add(member);
}

CParameterBase& CStandardCollectionParameter::GetElement(int32_t memberId) const {
    const CCollectionMember* member = FindMember(memberId);
    CParameterBase* parameter = member ? GetDataSet().GetParameter(member->parameterId) : nullptr;
    if (!parameter)
        throw TextError(u"COLLECTION_PARAMETER_NOT_FOUND");
    return *parameter;
}

const uint8_t* CStandardCollectionParameter::GetMemberRawValue(int32_t memberId) const {
    const CParameterBase& parameter = GetElement(memberId);
    if (parameter.GetParameterType() != ParameterKind::Primitive)
        throw TextError(u"DATATYPE_NOT_SUPPORTED");
    return parameter.GetRawData();
}
