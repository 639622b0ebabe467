#include "dtm/DtmSpecific/VatnorDeviceModel.h"

#include "dtm/DeviceModel/export/HARTExportService.h"
#include "dtm/DtmSpecific/CommandInitializer.h"
#include "dtm/DtmSpecific/CommunicationServiceInitializer.h"
#include "dtm/DtmSpecific/DeviceModelServicesInitializer.h"
#include "dtm/DtmSpecific/ParameterInitializer.h"
#include "dtm/DtmSpecific/VatnorDownloadService.h"
#include "dtm/DtmSpecific/VatnorIdentificationService.h"
#include "dtm/DtmSpecific/VatnorUploadService.h"

namespace {
/// The transmitter has no methods and no menu entries of its own.
class CEmptyInitializer final : public IInitializer {
    void Initialize() override {}
};
} // namespace

std::unique_ptr<IIdentificationService> CVatnorDeviceModel::Callback_CreateIdentificationService() {
    auto identification = std::make_unique<CVatnorIdentificationService>(
        *BaseLibrary().hartAccess, GetParameters(), BaseLibrary().dtmStatus);
    LogInfo(u"Identification Service is up and running!");
    return identification;
}

std::unique_ptr<IUploadService>
CVatnorDeviceModel::Callback_CreateUploadService(const CUpDownLoadEnvironment& environment) {
    return std::make_unique<CVatnorUploadService>(environment);
}

std::unique_ptr<IDownloadService>
CVatnorDeviceModel::Callback_CreateDownloadService(const CUpDownLoadEnvironment& environment) {
    return std::make_unique<CVatnorDownloadService>(environment);
}

std::unique_ptr<IInitializer> CVatnorDeviceModel::CreateMethodInitializer(CHARTMethodEnvironment&) {
    return std::make_unique<CEmptyInitializer>();
}

std::unique_ptr<IInitializer> CVatnorDeviceModel::CreateMenuInitializer(IMenuBuilder&) {
    return std::make_unique<CEmptyInitializer>();
}

std::unique_ptr<IInitializer>
CVatnorDeviceModel::CreateParameterInitializer(IVirtualMemory& dataSet, ICommonServices* commonServices) {
    return std::make_unique<CParameterInitializer>(dataSet, commonServices);
}

std::unique_ptr<IInitializer> CVatnorDeviceModel::CreateCommandInitializer(CCommandAssembler& assembler,
                                                                           CCommandSelector& selector) {
    return std::make_unique<CCommandInitializer>(assembler, selector, m_accessCodes);
}

std::unique_ptr<IInitializer>
CVatnorDeviceModel::CreateCommunicationServiceInitializer(IUploadService& upload,
                                                          IDownloadService& download) {
    return std::make_unique<CCommunicationServiceInitializer>(upload, download);
}

std::unique_ptr<IInitializer> CVatnorDeviceModel::CreateDeviceModelServicesInitializer() {
    return std::make_unique<CDeviceModelServicesInitializer>(
        static_cast<CHARTExportService&>(*GetExportService()));
}
