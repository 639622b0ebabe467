// What every object of the device model may use: its log and the names of parameters and commands.
#pragma once

#include "dtm/DeviceModel/common/IDeviceModelLogger.h"
#include "dtm/DeviceModel/common/INameLookup.h"

class ICommonServices {
public:
    virtual ~ICommonServices() = default;
    virtual IDeviceModelLogger& GetLogger() = 0;
    virtual INameLookup& GetLookupService() = 0;
};
