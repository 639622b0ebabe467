// The services that every object of the device model may use: the logger and the name lookup.
#pragma once

#include "dtm/DeviceModel/common/IDeviceModelLogger.h"
#include "dtm/DeviceModel/common/INameLookup.h"

class ICommonServices {
public:
    virtual ~ICommonServices() = default;
    virtual IDeviceModelLogger& GetLogger() = 0;
    virtual INameLookup& GetLookupService() = 0;
};
