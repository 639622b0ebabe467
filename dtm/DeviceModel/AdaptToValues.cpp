#include "dtm/DeviceModel/AdaptToValues.h"

#include "dtm/DeviceModel/DataSetImage.h"
#include "dtm/DeviceModel/DataSetLock.h"
#include "dtm/DeviceModel/IParameterBufferAdministration.h"
#include "dtm/base/CatchOrder.h"

void AdaptToValues(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const CDataSetImage values(dataSet);
    CBaseException error = KeepError([&] { dataSet.RunAllUpdaters(); });
    values.Restore();
    if (error.IsSet())
        error.Throw();
}

void DiscardEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    IParameterBufferAdministration* administration = dataSet.GetBufferAdministration();
    if (administration && administration->ResetEditBuffer())
        AdaptToValues(dataSet);
}
