/*
 * Builds the services of a device model in a fixed order and connects them. Initialize stores the
 * caller's interfaces, then CreateServices goes from the data sets through communication, transfer
 * and operations to the user interface, export and consistency check. Later steps dereference
 * members that earlier ones have filled, so the order cannot be changed freely. Callback_ methods
 * supply the device's own parts, such as communication and operations; the others are created
 * here. Two links run backwards and are closed late: the operations and the user interface are
 * entered into objects made before them.
 */
#include "dtm/DeviceModel/DeviceModelBase.h"

#include "dtm/DeviceModel/description/documentation/DocumentationService.h"
#include "dtm/DeviceModel/description/menus/MenuBuilder.h"
#include "dtm/DeviceModel/description/service/UIService.h"
#include "dtm/DeviceModel/methods/IOperations.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/Paths.h"
#include "dtm/fdtbase/IDTMBase.h"

// The body runs before the members are destroyed, so the services still exist while this is
// logged.
CDeviceModelBase::~CDeviceModelBase() { LogInfo(u"Shutting down Device Model ..."); }

void CDeviceModelBase::Initialize(CBaseLibraryInterfaces baseLibrary, UIServiceVariant variant,
                                  std::u16string_view offlineUIProgId, std::u16string_view onlineUIProgId) {
    // This comes first because the creation steps and ReportFailure all dereference m_baseLibrary,
    // which holds nothing before.
    m_baseLibrary.emplace(std::move(baseLibrary));
    // This handler encloses those of CreateOperations and CreateExportService. A failure there is
    // signalled with its own text first and then with the general one.
    ReportAndRethrow([&] { CreateServices(variant, offlineUIProgId, onlineUIProgId); },
                     [this](const CBaseException& error) {
                         ReportFailure(error, u"Could not create Device Model",
                                       u"ERROR_CREATING_DEVICE_MODEL");
                     });
}

void CDeviceModelBase::CreateServices(UIServiceVariant variant, std::u16string_view offlineUIProgId,
                                      std::u16string_view onlineUIProgId) {
    LogInfo(u"Initializing Device Model!");
    CreateCore(offlineUIProgId, onlineUIProgId);
    CreateCommunicationService();
    CreateIdentificationService();
    CreateFDTServices();
    CreateOperations();
    CreateUIService(variant);
    CreateExportService();
    Callback_RunInitializers();
    // Not before the initializers have written every default value into the main buffer.
    m_offlineParameters->CreateEditBuffer();
    CreateOnlineConsistencyService();
    LogInfo(u"Device Model is up and running!");
}

void CDeviceModelBase::CreateCore(std::u16string_view offlineUIProgId, std::u16string_view onlineUIProgId) {
    PassOnErrors([&] {
        // Both data sets are set up alike and differ in name, kind and the control that is told of
        // changes. The sink is passed by address, so uiManager has to outlive the data set.
        const auto create = [this](std::u16string_view name, DataSetKind kind, std::u16string_view progId) {
            auto dataSet = std::make_unique<CVirtualMemory>(*m_commonServices, name, kind);
            dataSet->SetNotificationSink(&m_baseLibrary->uiManager);
            dataSet->AddNotificationTarget(progId);
            return dataSet;
        };
        m_onlineParameters = create(u"OnlineParameters", DataSetKind::Online, onlineUIProgId);
        LogInfo(u"Diagnosis Parameters are up and running!");
        m_offlineParameters = create(u"OfflineParameters", DataSetKind::Offline, offlineUIProgId);
        LogInfo(u"Configuration Parameters are up and running!");

        // m_parameters receives the sets by reference, while the unique pointers in the members
        // keep the ownership. The online set is the one selected at the start.
        m_parameters.AddDataSet(*m_onlineParameters, OnlineDataSet);
        m_parameters.AddDataSet(*m_offlineParameters, OfflineDataSet);
        m_parameters.SelectDataSet(OnlineDataSet);
    });
}

void CDeviceModelBase::CreateCommunicationService() {
    // The callback must not return null: CreateFDTServices and CreateOnlineConsistencyService
    // dereference the result.
    PassOnErrors([this] { m_communication = Callback_CreateCommunicationService(); });
}

void CDeviceModelBase::CreateIdentificationService() {
    // Unlike the communication service, this one is only handed on as a pointer and is not
    // dereferenced here.
    PassOnErrors([this] { m_identification = Callback_CreateIdentificationService(); });
}

void CDeviceModelBase::CreateFDTServices() {
    PassOnErrors([&] {
        // The audit has to exist before the environment below refers to it.
        m_audit = std::make_unique<CAuditService>(*m_commonServices, m_baseLibrary->dtmBase);
        m_audit->Start();

        // The upload and download callbacks share this bundle. It is a local object and ends with
        // the lambda, so a service may keep copies of its members but no reference to the bundle
        // itself.
        const CUpDownLoadEnvironment environment{
            .communication = *m_communication,
            .parameters = m_parameters,
            .commonServices = *m_commonServices,
            .notification = m_baseLibrary->dtmBase,
            .identification = m_identification.get(),
            .dtmStatus = m_baseLibrary->dtmStatus,
            .persistenceManager = m_baseLibrary->persistenceManager,
            .audit = *m_audit,
            .containerServices = m_baseLibrary->containerServices,
        };
        m_upload = Callback_CreateUploadService(environment);
        m_download = Callback_CreateDownloadService(environment);
        // The documentation starts without a user interface service, which does not exist yet;
        // CreateUIService hands it over later.
        m_documentation = std::make_unique<CDocumentationService>(CDocumentationEnvironment{
            .parameters = m_parameters,
            .commonServices = *m_commonServices,
            .communication = *m_communication,
            .notification = m_baseLibrary->dtmBase,
            .dtmStatus = m_baseLibrary->dtmStatus,
            .functionManager = m_baseLibrary->functionManager,
            .deviceType = m_baseLibrary->deviceType,
        });
        m_persistence =
            std::make_unique<CPersistenceService>(*m_commonServices, m_parameters, m_baseLibrary->dtmBase);
        LogInfo(u"FDT Services are up and running!");
    });
}

void CDeviceModelBase::CreateOperations() {
    const auto create = [this] {
        // The operations need the environment to be created, and the environment needs the
        // operations. It is therefore stored in a member and completed in steps: operations
        // follows right after the callback, uiService in CreateUIService. The callback itself must
        // not count on either of them.
        m_methodEnvironment.emplace(CHARTMethodEnvironment{
            .baseLibrary = *m_baseLibrary,
            .parameters = m_parameters,
            .communication = m_communication.get(),
            .commonServices = *m_commonServices,
            .identification = m_identification.get(),
        });
        m_operations = Callback_CreateOperations(*m_methodEnvironment);
        m_methodEnvironment->operations = m_operations.get();
    };
    ReportAndRethrow(create, [this](const CBaseException& error) {
        ReportFailure(error, u"Could not create operations", u"ERROR_CREATING_OPERATIONS");
    });
}

void CDeviceModelBase::CreateUIService(UIServiceVariant variant) {
    PassOnErrors([&] {
        const CUIServiceEnvironment environment{
            .parameters = m_parameters,
            .commonServices = *m_commonServices,
            .audit = *m_audit,
            .notification = m_baseLibrary->dtmBase,
            .operations = m_operations.get(),
        };
        // LayoutFile takes its layout from a file in the installation directory, MenuBuilder needs
        // no file. Any other value creates nothing, and the null pointer is handed on below.
        if (variant == UIServiceVariant::LayoutFile)
            m_uiService = std::make_unique<CUIService>(
                environment, CombinePath(m_baseLibrary->installDirectory, m_layoutFileName));
        else if (variant == UIServiceVariant::MenuBuilder)
            m_uiService = std::make_unique<CMenuBuilder>(environment);
        LogInfo(u"UI Service is up and running!");
        // Both receivers were created earlier, so this step has to stay behind CreateFDTServices
        // and CreateOperations. They get a plain pointer; m_uiService remains the owner.
        m_documentation->SetUIService(m_uiService.get());
        m_methodEnvironment->uiService = m_uiService.get();
    });
}

void CDeviceModelBase::CreateExportService() {
    ReportAndRethrow([this] { m_export = Callback_CreateExportService(); },
                     [this](const CBaseException& error) {
                         ReportFailure(error, u"Could not create Export Service",
                                       u"ERROR_CREATING_EXPORT_SERVICE");
                     });
}

void CDeviceModelBase::CreateOnlineConsistencyService() {
    PassOnErrors([this] {
        // Only the online data set is passed, together with the communication service.
        m_consistency = std::make_unique<COnlineConsistencyService>(
            *m_communication, *m_onlineParameters, m_baseLibrary->dtmBase, m_baseLibrary->uiManager);
    });
}

void CDeviceModelBase::ReportFailure(const CBaseException& error, std::u16string_view caption,
                                     std::u16string_view textKey) {
    // The error's own message goes to the log alone. The signal to the frame carries just the text
    // found for textKey in the current language.
    m_commonServices->GetLogger().Log(IDeviceModelLogger::Error, caption, error.GetMessage());
    m_baseLibrary->dtmBase.SignalError(GetLanguageSupport().GetText(textKey));
}
