// The way to everything that a device model offers.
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

/// A service is null until the start-up has made it, and for good when the device model has none of its kind.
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
