// The HART layer of the device model.
#pragma once

#include "dtm/DeviceModel/DeviceModelBase.h"
#include "dtm/DeviceModel/exchange/HARTIdentificationService.h"

class CCommandAssembler;
class CCommandSelector;
class CHARTCommunicationService;
class IInitializer;
class IMenuBuilder;

/// Supplies the HART services. A subclass for a device supplies the initializers that define its parameters
/// and commands, and may replace the identification and transfer services.
class CHARTDeviceModel : public CDeviceModelBase {
public:
    /// Starts the device model; call it once. The arguments must outlive it. A failure is reported to the
    /// frame and then thrown.
    void Initialize(IDTMBase& dtmBase, IHartAccessSynchron& hartAccess, UIServiceVariant variant,
                    const CDeviceType* deviceType, std::u16string_view offlineUIProgId,
                    std::u16string_view onlineUIProgId);

protected:
    std::unique_ptr<ICommunication> Callback_CreateCommunicationService() override;
    std::unique_ptr<IIdentificationService> Callback_CreateIdentificationService() override;
    std::unique_ptr<IUploadService> Callback_CreateUploadService(const CUpDownLoadEnvironment&) override;
    std::unique_ptr<IDownloadService> Callback_CreateDownloadService(const CUpDownLoadEnvironment&) override;
    std::unique_ptr<IOperations> Callback_CreateOperations(CHARTMethodEnvironment& environment) override;
    std::unique_ptr<IExportService> Callback_CreateExportService() override;
    void Callback_RunInitializers() override;

    /// The device that the generic identification accepts. Without one it accepts none.
    virtual std::optional<HartDeviceKind> GetDeviceKind() const { return std::nullopt; }

    // The device's initializers. Each runs once and is then destroyed.
    virtual std::unique_ptr<IInitializer> CreateMethodInitializer(CHARTMethodEnvironment& environment) = 0;
    /// Without common services the names of the parameters are not registered.
    virtual std::unique_ptr<IInitializer> CreateParameterInitializer(IVirtualMemory& dataSet,
                                                                     ICommonServices* commonServices) = 0;
    virtual std::unique_ptr<IInitializer> CreateCommandInitializer(CCommandAssembler& assembler,
                                                                   CCommandSelector& selector) = 0;
    virtual std::unique_ptr<IInitializer>
    CreateCommunicationServiceInitializer(IUploadService& upload, IDownloadService& download) = 0;
    virtual std::unique_ptr<IInitializer> CreateMenuInitializer(IMenuBuilder& menuBuilder) = 0;
    virtual std::unique_ptr<IInitializer> CreateDeviceModelServicesInitializer() = 0;

private:
    void FillDataSet(IVirtualMemory& dataSet, ICommonServices* commonServices);

    /// Owned by the base.
    CHARTCommunicationService* m_communication = nullptr;
};
