// The protocol-independent core of a device model. It creates the services in one fixed order and destroys
// them in another.
#pragma once

#include "dtm/DeviceModel/IDeviceModel.h"
#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/common/BaseLibraryInterfaces.h"
#include "dtm/DeviceModel/common/CommonServices.h"
#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/description/IDocumentationService.h"
#include "dtm/DeviceModel/description/IUIService.h"
#include "dtm/DeviceModel/exchange/IIdentificationService.h"
#include "dtm/DeviceModel/export/IExportService.h"
#include "dtm/DeviceModel/methods/HARTMethodEnvironment.h"
#include "dtm/DeviceModel/methods/IOperations.h"
#include "dtm/DeviceModel/records/AuditService.h"
#include "dtm/DeviceModel/records/PersistenceService.h"
#include "dtm/DeviceModel/transfers/IDownloadService.h"
#include "dtm/DeviceModel/transfers/IUploadService.h"
#include "dtm/DeviceModel/transfers/OnlineConsistencyService.h"
#include "dtm/DeviceModel/transfers/UpDownLoadEnvironment.h"

#include <memory>
#include <optional>

class CBaseException;

/// How the user interfaces get their layout.
enum class UIServiceVariant : int32_t { LayoutFile = 0, MenuBuilder = 1 };

/// Created, initialised and destroyed on the thread that sets up the DTM instance; no other thread may use it
/// before Initialize has returned. Subclasses supply the protocol's and the device's services through the
/// hooks.
class CDeviceModelBase : public IDeviceModel {
public:
    CDeviceModelBase() = default;
    CDeviceModelBase(const CDeviceModelBase&) = delete;
    CDeviceModelBase& operator=(const CDeviceModelBase&) = delete;
    ~CDeviceModelBase() override;

    IParameters& GetParameters() override { return m_parameters; }
    ICommunication* GetCommunicationService() override { return m_communication.get(); }
    IUIService* GetUIService() override { return m_uiService.get(); }
    IUploadService* GetUploadService() override { return m_upload.get(); }
    IDownloadService* GetDownloadService() override { return m_download.get(); }
    IDocumentationService* GetDocumentationService() override { return m_documentation.get(); }
    IAuditService* GetAuditService() override { return m_audit.get(); }
    IIdentificationService* GetIdentificationService() override { return m_identification.get(); }
    IPersistenceService* GetPersistenceService() override { return m_persistence.get(); }
    IExportService* GetExportService() override { return m_export.get(); }
    IOperations* GetOperations() override { return m_operations.get(); }
    IOnlineConsistencyService* GetOnlineConsistencyService() override { return m_consistency.get(); }
    ICommonServices& GetCommonServices() override { return *m_commonServices; }

    /// The file for UIServiceVariant::LayoutFile, relative to the DTM's folder. Set it before the start.
    void SetLayoutFileName(std::u16string_view name) { m_layoutFileName = name; }

protected:
    /// Starts the device model; call it once. A failure is reported to the frame and then thrown. The
    /// services created before it stay until the device model is destroyed.
    void Initialize(CBaseLibraryInterfaces baseLibrary, UIServiceVariant variant,
                    std::u16string_view offlineUIProgId, std::u16string_view onlineUIProgId);

    // In the order in which they are called.
    virtual std::unique_ptr<ICommunication> Callback_CreateCommunicationService() = 0;
    virtual std::unique_ptr<IIdentificationService> Callback_CreateIdentificationService() = 0;
    virtual std::unique_ptr<IUploadService> Callback_CreateUploadService(const CUpDownLoadEnvironment&) = 0;
    virtual std::unique_ptr<IDownloadService>
    Callback_CreateDownloadService(const CUpDownLoadEnvironment&) = 0;
    virtual std::unique_ptr<IOperations> Callback_CreateOperations(CHARTMethodEnvironment& environment) = 0;
    virtual std::unique_ptr<IExportService> Callback_CreateExportService() = 0;
    /// Fills the data sets, the command table and the lists of the services.
    virtual void Callback_RunInitializers() = 0;

    const CBaseLibraryInterfaces& BaseLibrary() const { return *m_baseLibrary; }
    IVirtualMemory& OnlineParameters() { return *m_onlineParameters; }
    IVirtualMemory& OfflineParameters() { return *m_offlineParameters; }
    void LogInfo(std::u16string_view text) { m_commonServices->GetLogger().LogInfo(text); }

private:
    void CreateServices(UIServiceVariant variant, std::u16string_view offlineUIProgId,
                        std::u16string_view onlineUIProgId);
    // Each step adds its name to the trail of an error.
    void CreateCore(std::u16string_view offlineUIProgId, std::u16string_view onlineUIProgId);
    void CreateCommunicationService();
    void CreateIdentificationService();
    void CreateFDTServices();
    void CreateOperations();
    void CreateUIService(UIServiceVariant variant);
    void CreateExportService();
    void CreateOnlineConsistencyService();
    void ReportFailure(const CBaseException& error, std::u16string_view caption, std::u16string_view textKey);

    // The order of these members matters: they are destroyed from the last to the first. The destructors of
    // those declared above the common services must not use them.
    CParameters m_parameters;
    std::u16string m_layoutFileName;
    std::optional<CHARTMethodEnvironment> m_methodEnvironment;
    std::optional<CBaseLibraryInterfaces> m_baseLibrary;
    std::unique_ptr<IOperations> m_operations;
    std::unique_ptr<ICommunication> m_communication;
    std::unique_ptr<CVirtualMemory> m_onlineParameters;
    std::unique_ptr<CVirtualMemory> m_offlineParameters;
    std::unique_ptr<COnlineConsistencyService> m_consistency;
    std::unique_ptr<CAuditService> m_audit;
    std::unique_ptr<IExportService> m_export;
    std::unique_ptr<CPersistenceService> m_persistence;
    std::unique_ptr<IDocumentationService> m_documentation;
    std::unique_ptr<IIdentificationService> m_identification;
    std::unique_ptr<CCommonServices> m_commonServices = std::make_unique<CCommonServices>();
    std::unique_ptr<IDownloadService> m_download;
    std::unique_ptr<IUploadService> m_upload;
    std::unique_ptr<IUIService> m_uiService;
};
