// The container of the data sets, one of which is current.
#pragma once

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"

/// The ids under which the device model keeps its data sets.
enum DataSetId : int32_t { OfflineDataSet = 1, OnlineDataSet = 2 };

/// An unknown id throws a standard exception. The current data set is selected only on the command worker or
/// during start-up. The contents of the data sets are guarded by CDataSetLock.
class IParameters {
public:
    virtual ~IParameters() = default;

    /// False when the id is taken. The container does not own the data set.
    virtual bool AddDataSet(IVirtualMemory& dataSet, int32_t id) = 0;
    virtual void SelectDataSet(int32_t id) = 0;
    /// Selects the data set that has the same name.
    virtual void SelectDataSetByName(const IVirtualMemory& dataSet) = 0;
    virtual IVirtualMemory& GetDataSet(int32_t id) const = 0;
    /// Null before the first selection.
    virtual IVirtualMemory* GetCurrentDataSet() const = 0;
    virtual int32_t GetCurrentDataSetId() const = 0;
    virtual CriticalSection& GetCriticalSection() const = 0;
    virtual bool IsDataSetModified(int32_t id) const = 0;
};
