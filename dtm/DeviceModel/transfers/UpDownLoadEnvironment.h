// The collaborators of the transfer services.
#pragma once

class IAuditService;
class ICommonServices;
class ICommunication;
class IContainerServices;
class IDTMNotification;
class IDTMStatus;
class IIdentificationService;
class IParameters;
class IPersistenceManager;

/// Copied freely; owns nothing.
struct CUpDownLoadEnvironment {
    ICommunication& communication;
    IParameters& parameters;
    ICommonServices& commonServices;
    IDTMNotification& notification;
    /// Null when the device model has no identification service; every device then counts as the wrong one.
    IIdentificationService* identification;
    IDTMStatus& dtmStatus;
    IPersistenceManager& persistenceManager;
    IAuditService& audit;
    IContainerServices& containerServices;
};
