// A group of parameters that belong together, each under a member id.
#pragma once

#include "dtm/DeviceModel/parameters/CompositeParameter.h"
#include "dtm/DeviceModel/parameters/EntryList.h"
#include "dtm/DeviceModel/parameters/IndexSpecification.h"

struct CCollectionMember {
    int32_t memberId;
    int32_t parameterId;
    std::u16string_view name = {};
    std::u16string_view labelKey = {};
};

class CStandardCollectionParameter final : public CCompositeParameter {
public:
    CStandardCollectionParameter(IVirtualMemory& dataSet, int32_t id, std::u16string_view name)
        : CCompositeParameter(ParameterKind::StandardCollection, dataSet, id, name) {}

    /// Throws std::runtime_error for a member id that is taken.
    void AddMember(const CCollectionMember& member);
    /// Uses a static list, in which every member id occurs once.
    void SetMembers(std::span<const CCollectionMember> members) { m_members.Use(members); }
    uint32_t GetMemberCount() const { return static_cast<uint32_t>(m_members.Entries().size()); }

    CParameterBase& GetElement(int32_t memberId) const override;
    /// Throws std::runtime_error for a member without a value.
    const uint8_t* GetMemberRawValue(int32_t memberId) const;

private:
    const CCollectionMember* FindMember(int32_t memberId) const;

    CEntryList<CCollectionMember> m_members;
};
