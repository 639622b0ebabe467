#include "dtm/core/data/AppliedValues.h"

#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/base/CatchOrder.h"

CAppliedValues::CAppliedValues(IVirtualMemory& dataSet)
    : m_dataSet(dataSet)
    , m_lock(dataSet) {
    if (!HasEdits(dataSet))
        return;
    m_edited.emplace(dataSet);
    LogErrors([&] { DiscardEdits(dataSet); });
}

CAppliedValues::~CAppliedValues() {
    if (m_edited)
        LogErrors([this] {
            m_edited->Restore();
            AdaptToValues(m_dataSet);
        });
}
