// A look at a data set without the user's unapplied edits.
#pragma once

#include "dtm/DeviceModel/datasets/DataSetImage.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"

#include <optional>

/// While it exists, the data sets are locked and the parameters show their applied values, with the units and
/// choices that go with these. The edits come back afterwards.
class CAppliedValues {
public:
    explicit CAppliedValues(IVirtualMemory& dataSet);
    CAppliedValues(const CAppliedValues&) = delete;
    CAppliedValues& operator=(const CAppliedValues&) = delete;
    ~CAppliedValues();

    const CPrimitiveParameter& operator[](int32_t id) const { return m_dataSet.GetPrimitiveParameter(id); }

private:
    IVirtualMemory& m_dataSet;
    CDataSetLock m_lock;
    /// Empty when there are no edits.
    std::optional<CDataSetImage> m_edited;
};
