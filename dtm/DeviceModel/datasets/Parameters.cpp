#include "dtm/DeviceModel/datasets/Parameters.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"

#include <algorithm>

namespace {
[[noreturn]] void ThrowUnknown() { throw TextError<std::invalid_argument>(u"UNKNOWN_VIRTUAL_MEMORY"); }
} // namespace

bool CParameters::AddDataSet(IVirtualMemory& dataSet, int32_t id) {
    if (!m_dataSets.try_emplace(id, &dataSet).second)
        return false;
    dataSet.SetContainer(this);
    dataSet.SetDataSetId(id);
    return true;
}

void CParameters::SelectDataSet(int32_t id) { m_current = &GetDataSet(id); }

void CParameters::SelectDataSetByName(const IVirtualMemory& dataSet) {
    m_current = FindByName(dataSet.GetName()).second;
}

IVirtualMemory& CParameters::GetDataSet(int32_t id) const {
    const auto found = m_dataSets.find(id);
    if (found == m_dataSets.end())
        ThrowUnknown();
    return *found->second;
}

int32_t CParameters::GetCurrentDataSetId() const {
    const IVirtualMemory* current = m_current;
    if (!current)
        ThrowUnknown();
    return FindByName(current->GetName()).first;
}

CParameters::DataSets::const_reference CParameters::FindByName(const std::u16string& name) const {
    const auto found = std::ranges::find_if(
        m_dataSets, [&name](const auto& entry) { return entry.second->GetName() == name; });
    if (found == m_dataSets.end())
        ThrowUnknown();
    return *found;
}

bool CParameters::IsDataSetModified(int32_t id) const {
    const CAutoLock lock(m_section);
    const auto* buffers = GetDataSet(id).GetBufferAdministration();
    return buffers && buffers->IsModified();
}
