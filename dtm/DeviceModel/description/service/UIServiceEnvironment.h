// What the user-interface service works with.
#pragma once

class IAuditService;
class ICommonServices;
class IDTMNotification;
class IOperations;
class IParameters;

/// Owns nothing; all of it outlives the service.
struct CUIServiceEnvironment {
    IParameters& parameters;
    ICommonServices& commonServices;
    IAuditService& audit;
    IDTMNotification& notification;
    /// Null for a device model without methods.
    IOperations* operations;
};
