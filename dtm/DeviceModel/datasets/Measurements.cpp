#include "dtm/DeviceModel/datasets/Measurements.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"

void ForgetMeasurements(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    for (const int32_t id : dataSet.GetPrimitiveParameterIds())
        if (CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id); parameter.IsRefreshing())
            parameter.SetAvailable(false);
}
