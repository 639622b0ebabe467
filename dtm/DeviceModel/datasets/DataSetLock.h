// The scoped lock of the data sets.
#pragma once

#include "dtm/DeviceModel/datasets/IParameters.h"
#include "platform/threads/CriticalSection.h"

#include <optional>

/// The only way to lock data sets. The data sets of a container share one re-entrant lock; a data set outside
/// a container has none. Never call the frame or the device while holding it.
class CDataSetLock {
public:
    explicit CDataSetLock(const IParameters& container)
        : m_lock(std::in_place, container.GetCriticalSection()) {}
    explicit CDataSetLock(const IVirtualMemory& dataSet) {
        if (CriticalSection* section = dataSet.GetCriticalSection())
            m_lock.emplace(*section);
    }

private:
    std::optional<CAutoLock> m_lock;
};
