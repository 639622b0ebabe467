#include "dtm/DeviceModel/HARTDeviceModel.h"

#include "dtm/DeviceModel/common/IInitializer.h"
#include "dtm/DeviceModel/exchange/HARTCommunicationService.h"
#include "dtm/DeviceModel/exchange/HARTIdentificationService.h"
#include "dtm/DeviceModel/export/HARTExportService.h"
#include "dtm/DeviceModel/methods/Operations.h"
#include "dtm/DeviceModel/parameters/StandardHartParameterInitializer.h"
#include "dtm/DeviceModel/transfers/DownloadService.h"
#include "dtm/DeviceModel/transfers/HartUploadService.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Paths.h"
#include "dtm/fdtbase/IDTMBase.h"

void CHARTDeviceModel::Initialize(IDTMBase& dtmBase, IHartAccessSynchron& hartAccess,
                                  UIServiceVariant variant, const CDeviceType* deviceType,
                                  std::u16string_view offlineUIProgId, std::u16string_view onlineUIProgId) {
    CDeviceModelBase::Initialize(
        CBaseLibraryInterfaces{
            .dtmBase = dtmBase,
            .uiManager = dtmBase.GetUIManager(),
            .installDirectory = GetModuleDirectory(),
            .deviceType = deviceType,
            .containerServices = dtmBase.GetContainerServices(),
            .functionManager = dtmBase.GetFunctionManager(),
            .dtmStatus = dtmBase.GetDTMStatus(),
            .persistenceManager = dtmBase.GetPersistenceManager(),
            .hartAccess = &hartAccess,
        },
        variant, offlineUIProgId, onlineUIProgId);
}

std::unique_ptr<ICommunication> CHARTDeviceModel::Callback_CreateCommunicationService() {
    auto communication =
        std::make_unique<CHARTCommunicationService>(BaseLibrary(), GetCommonServices(), GetParameters());
    m_communication = communication.get();
    LogInfo(u"Communication is up and running!");
    return communication;
}

std::unique_ptr<IIdentificationService> CHARTDeviceModel::Callback_CreateIdentificationService() {
    auto identification =
        std::make_unique<CHARTIdentificationService>(*BaseLibrary().hartAccess, GetDeviceKind());
    LogInfo(u"Identification Service is up and running!");
    return identification;
}

std::unique_ptr<IUploadService>
CHARTDeviceModel::Callback_CreateUploadService(const CUpDownLoadEnvironment& environment) {
    return std::make_unique<CHartUploadService>(environment);
}

std::unique_ptr<IDownloadService>
CHARTDeviceModel::Callback_CreateDownloadService(const CUpDownLoadEnvironment& environment) {
    return std::make_unique<CDownloadService>(environment);
}

std::unique_ptr<IOperations>
CHARTDeviceModel::Callback_CreateOperations(CHARTMethodEnvironment& environment) {
    auto operations = std::make_unique<COperations>(environment);
    CreateMethodInitializer(environment)->Initialize();
    LogInfo(u"Method Layer is up and ready!");
    return operations;
}

std::unique_ptr<IExportService> CHARTDeviceModel::Callback_CreateExportService() {
    return std::make_unique<CHARTExportService>(
        GetCommonServices(), *GetAuditService(), GetParameters(), BaseLibrary().dtmBase,
        BaseLibrary().dtmBase.GetChannelAdministration(), *m_communication);
}

void CHARTDeviceModel::Callback_RunInitializers() {
    PassOnErrors([this] {
        // The names are the same in both data sets, so only one of them registers them.
        FillDataSet(OnlineParameters(), &GetCommonServices());
        FillDataSet(OfflineParameters(), nullptr);
        CreateCommandInitializer(*m_communication->GetCommandAssembler(),
                                 m_communication->GetCommandSelector())
            ->Initialize();
        CreateCommunicationServiceInitializer(*GetUploadService(), *GetDownloadService())->Initialize();
        if (IMenuBuilder* menuBuilder = GetUIService() ? GetUIService()->GetMenuBuilder() : nullptr)
            CreateMenuInitializer(*menuBuilder)->Initialize();
        CreateDeviceModelServicesInitializer()->Initialize();
    });
}

void CHARTDeviceModel::FillDataSet(IVirtualMemory& dataSet, ICommonServices* commonServices) {
    CStandardHartParameterInitializer(dataSet, commonServices).Initialize();
    CreateParameterInitializer(dataSet, commonServices)->Initialize();
}
