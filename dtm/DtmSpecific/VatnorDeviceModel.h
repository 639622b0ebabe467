// The device model of the pressure transmitters.
#pragma once

#include "dtm/DeviceModel/HARTDeviceModel.h"
#include "dtm/DtmSpecific/AccessCodes.h"

class CVatnorDeviceModel final : public CHARTDeviceModel {
public:
    explicit CVatnorDeviceModel(const AccessCodes& accessCodes = {})
        : m_accessCodes(accessCodes) {}

protected:
    std::unique_ptr<IIdentificationService> Callback_CreateIdentificationService() override;
    std::unique_ptr<IUploadService> Callback_CreateUploadService(const CUpDownLoadEnvironment&) override;
    std::unique_ptr<IDownloadService> Callback_CreateDownloadService(const CUpDownLoadEnvironment&) override;

    std::unique_ptr<IInitializer> CreateMethodInitializer(CHARTMethodEnvironment& environment) override;
    std::unique_ptr<IInitializer> CreateParameterInitializer(IVirtualMemory& dataSet,
                                                             ICommonServices* commonServices) override;
    std::unique_ptr<IInitializer> CreateCommandInitializer(CCommandAssembler& assembler,
                                                           CCommandSelector& selector) override;
    std::unique_ptr<IInitializer> CreateCommunicationServiceInitializer(IUploadService& upload,
                                                                        IDownloadService& download) override;
    std::unique_ptr<IInitializer> CreateMenuInitializer(IMenuBuilder& menuBuilder) override;
    std::unique_ptr<IInitializer> CreateDeviceModelServicesInitializer() override;

private:
    AccessCodes m_accessCodes;
};
