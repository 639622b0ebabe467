// Exclusive use of the data sets' contents.
#pragma once

#include "dtm/DeviceModel/datasets/IParameters.h"
#include "platform/threads/CriticalSection.h"

#include <optional>

/// The one way to lock data sets. All those of a container share one re-entrant lock; a data set that is in
/// no container has none. Never call the frame or the device while holding it.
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
