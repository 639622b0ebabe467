// What the transfer services are made from.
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
    /// Null when the device model has none: no device is then the expected one.
    IIdentificationService* identification;
    IDTMStatus& dtmStatus;
    IPersistenceManager& persistenceManager;
    IAuditService& audit;
    IContainerServices& containerServices;
};
