// The device model's data sets, one of which is current.
#pragma once

#include "dtm/DeviceModel/datasets/IParameters.h"
#include "platform/threads/CriticalSection.h"

#include <atomic>
#include <map>

class CParameters final : public IParameters {
public:
    bool AddDataSet(IVirtualMemory& dataSet, int32_t id) override;
    void SelectDataSet(int32_t id) override;
    void SelectDataSetByName(const IVirtualMemory& dataSet) override;
    IVirtualMemory& GetDataSet(int32_t id) const override;
    IVirtualMemory* GetCurrentDataSet() const override { return m_current; }
    int32_t GetCurrentDataSetId() const override;
    CriticalSection& GetCriticalSection() const override { return m_section; }
    bool IsDataSetModified(int32_t id) const override;

private:
    using DataSets = std::map<int32_t, IVirtualMemory*>;

    /// Throws when no data set has the name.
    DataSets::const_reference FindByName(const std::u16string& name) const;

    DataSets m_dataSets;
    std::atomic<IVirtualMemory*> m_current = nullptr;
    mutable CriticalSection m_section;
};
