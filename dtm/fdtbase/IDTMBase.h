// The DTM base as the device model sees it.
#pragma once

#include "dtm/base/IDTMNotification.h"

class IChannelAdministration;
class IContainerServices;
class IDTMStatus;
class IFunctionManager;
class IPersistenceManager;
class IUIManager;

/// Outlives the device model, and so does everything that it hands out.
class IDTMBase : public virtual IDTMNotification {
public:
    virtual IUIManager& GetUIManager() = 0;
    virtual IFunctionManager& GetFunctionManager() = 0;
    virtual IPersistenceManager& GetPersistenceManager() = 0;
    virtual IContainerServices& GetContainerServices() = 0;
    virtual IDTMStatus& GetDTMStatus() = 0;
    virtual IChannelAdministration& GetChannelAdministration() = 0;
};
