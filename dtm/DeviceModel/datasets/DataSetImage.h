// The values of a data set at one moment.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

class IVirtualMemory;

/// Keeps both buffers and whether the data set counted as modified. Taking and restoring hold the container's
/// critical section, so that no thread sees half of it.
class CDataSetImage {
public:
    explicit CDataSetImage(IVirtualMemory& dataSet);
    void Restore() const;

private:
    IVirtualMemory& m_dataSet;
    CBinaryBuffer m_main;
    CBinaryBuffer m_edit;
    bool m_modified;
};
