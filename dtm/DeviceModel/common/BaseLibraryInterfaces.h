// The objects of the DTM base that the device model and its services use.
#pragma once

#include <string>

class CDeviceType;
class IContainerServices;
class IDTMBase;
class IDTMStatus;
class IFunctionManager;
class IHartAccessSynchron;
class IPersistenceManager;
class IUIManager;

/// Gathered once, before the device model starts. Everything referred to outlives the device model.
struct CBaseLibraryInterfaces {
    IDTMBase& dtmBase;
    IUIManager& uiManager;
    /// The folder of the DTM's library, ending in "\".
    std::u16string installDirectory;
    /// The device type of the instance; null when there is none.
    const CDeviceType* deviceType;
    IContainerServices& containerServices;
    IFunctionManager& functionManager;
    IDTMStatus& dtmStatus;
    IPersistenceManager& persistenceManager;
    /// Null for a device model of another protocol.
    IHartAccessSynchron* hartAccess;
};
