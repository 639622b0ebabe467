/*
 * Runs all updaters of a data set under its lock and then restores the values from before, even if
 * an updater fails.
 */
#include "dtm/DeviceModel/AdaptToValues.h"

#include "dtm/DeviceModel/DataSetImage.h"
#include "dtm/DeviceModel/DataSetLock.h"
#include "dtm/base/CatchOrder.h"

void AdaptToValues(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const CDataSetImage values(dataSet);
    // The error is kept instead of leaving at once, so that Restore comes first.
    CBaseException error = KeepError([&] { dataSet.RunAllUpdaters(); });
    values.Restore();
    if (error.IsSet())
        error.Throw();
}
