// Hands a tag that the device sent to the DTM.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DtmSpecific/ITagSynchronizer.h"

/// A tag that was edited is not the device's yet: the DTM looks at it in its own time.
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
