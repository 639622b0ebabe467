// Access to the services of a device model.
#pragma once

class ICommonServices;
class ICommunication;
class IAuditService;
class IDocumentationService;
class IDownloadService;
class IExportService;
class IIdentificationService;
class IOnlineConsistencyService;
class IOperations;
class IParameters;
class IPersistenceService;
class IUIService;
class IUploadService;

/// A getter returns null until the start-up has created the service, and always if the device model has no
/// such service.
class IDeviceModel {
public:
    virtual ~IDeviceModel() = default;

    virtual IParameters& GetParameters() = 0;
    virtual ICommunication* GetCommunicationService() = 0;
    virtual IUIService* GetUIService() = 0;
    virtual IUploadService* GetUploadService() = 0;
    virtual IDownloadService* GetDownloadService() = 0;
    virtual IDocumentationService* GetDocumentationService() = 0;
    virtual IAuditService* GetAuditService() = 0;
    virtual IIdentificationService* GetIdentificationService() = 0;
    virtual IPersistenceService* GetPersistenceService() = 0;
    virtual IExportService* GetExportService() = 0;
    virtual IOperations* GetOperations() = 0;
    virtual IOnlineConsistencyService* GetOnlineConsistencyService() = 0;
    virtual ICommonServices& GetCommonServices() = 0;
};
