// A snapshot of a data set that can be restored.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"

#include <vector>

/// Holds both buffers, the modified flag, and each parameter's availability and value state. Taking and
/// restoring it hold the data-set lock, so that no thread sees half of it.
class CDataSetImage {
public:
    explicit CDataSetImage(IVirtualMemory& dataSet);
    void Restore() const;

private:
    struct ParameterStatus {
        CPrimitiveParameter* parameter;
        ValueState state;
        bool available;
    };

    IVirtualMemory& m_dataSet;
    CBinaryBuffer m_main;
    CBinaryBuffer m_edit;
    std::vector<ParameterStatus> m_statuses;
    bool m_modified;
};
