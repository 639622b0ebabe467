// Exclusive use of a data set's contents.
#pragma once

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "platform/threads/CriticalSection.h"

#include <optional>

/// Holds the critical section of the data set's container; nothing while the data set is in none.
class CDataSetLock {
public:
    explicit CDataSetLock(const IVirtualMemory& dataSet) {
        if (CriticalSection* section = dataSet.GetCriticalSection())
            m_lock.emplace(*section);
    }

private:
    std::optional<CAutoLock> m_lock;
};
