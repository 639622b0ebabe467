/*
 * Runs the updaters between taking and restoring an image of the data set, so that their writes to
 * values do not last.
 */
#include "dtm/DeviceModel/datasets/AdaptToValues.h"

#include "dtm/DeviceModel/datasets/DataSetImage.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/base/CatchOrder.h"

void AdaptToValues(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const CDataSetImage values(dataSet);
    ReportAndRethrow([&] { dataSet.RunAllUpdaters(); }, [&](const CBaseException&) { values.Restore(); });
    values.Restore();
}

void ReplaceValues(IVirtualMemory& dataSet, const CBinaryBuffer& values) {
    const CDataSetLock lock(dataSet);
    dataSet.GetBufferAdministration()->CopyBufferFrom(values);
    // Main and edit buffer must agree before AdaptToValues takes its image, which brings back
    // both.
    dataSet.GetBufferAdministration()->ApplyEditBuffer();
    AdaptToValues(dataSet);
}
