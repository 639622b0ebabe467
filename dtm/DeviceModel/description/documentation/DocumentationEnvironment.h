// What the documentation service works with.
#pragma once

class CDeviceType;
class ICommonServices;
class ICommunication;
class IDTMNotification;
class IDTMStatus;
class IFunctionManager;
class IParameters;

/// Owns nothing; all of it is valid while the service is used.
struct CDocumentationEnvironment {
    IParameters& parameters;
    ICommonServices& commonServices;
    ICommunication& communication;
    IDTMNotification& notification;
    IDTMStatus& dtmStatus;
    IFunctionManager& functionManager;
    /// Gives the header of each document. Without one only user documentations can be printed.
    const CDeviceType* deviceType;
};
