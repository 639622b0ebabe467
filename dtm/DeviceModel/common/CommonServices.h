// The log and the names that the device model's objects share.
#pragma once

#include "dtm/DeviceModel/common/DeviceModelLogger.h"
#include "dtm/DeviceModel/common/LookupService.h"

/// Lives as long as the device model: created before everything else of it.
class CCommonServices final : public ICommonServices {
public:
    IDeviceModelLogger& GetLogger() override { return m_logger; }
    INameLookup& GetLookupService() override { return m_lookup; }

private:
    CDeviceModelLogger m_logger;
    CLookupService m_lookup;
};
