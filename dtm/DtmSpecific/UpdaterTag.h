// Hands a tag that the device sent to the DTM.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DtmSpecific/ITagSynchronizer.h"

/// An edited tag is not passed on here; the DTM core synchronises it when the edit is applied.
class CUpdaterTag final : public CUpdaterBase {
public:
    CUpdaterTag(IVirtualMemory& dataSet, ITagSynchronizer& synchronizer)
        : CUpdaterBase(dataSet, nullptr)
        , m_synchronizer(synchronizer) {}

    void AfterValueChanged() override {}
    void AfterRawValueStored() override { m_synchronizer.SynchronizeTag(); }

private:
    ITagSynchronizer& m_synchronizer;
};
