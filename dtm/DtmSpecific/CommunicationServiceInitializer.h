// Tells the transfer services which parameters they transfer.
#pragma once

#include "dtm/DeviceModel/common/IInitializer.h"

class IDownloadService;
class IUploadService;

/// Never throws: a failure is logged, and the remaining parameters are not added.
class CCommunicationServiceInitializer final : public IInitializer {
public:
    CCommunicationServiceInitializer(IUploadService& uploadService, IDownloadService& downloadService)
        : m_uploadService(uploadService)
        , m_downloadService(downloadService) {}

    void Initialize() override;

private:
    IUploadService& m_uploadService;
    IDownloadService& m_downloadService;
};
