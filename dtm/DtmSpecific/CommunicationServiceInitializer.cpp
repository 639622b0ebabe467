/*
 * Hands the two transfer lists to their services in table order, uploads first, so an error in the
 * upload list keeps the download list from being added.
 */
#include "dtm/DtmSpecific/CommunicationServiceInitializer.h"

#include "dtm/DeviceModel/transfers/IDownloadService.h"
#include "dtm/DeviceModel/transfers/IUploadService.h"
#include "dtm/DtmSpecific/tables/TransferLists.h"
#include "dtm/base/CatchOrder.h"

void CCommunicationServiceInitializer::Initialize() {
    LogErrors([&] {
        for (const int32_t id : Transmitter::UploadList)
            m_uploadService.AddParameter(id);
        for (const int32_t id : Transmitter::DownloadList)
            m_downloadService.AddParameter(id);
    });
}
