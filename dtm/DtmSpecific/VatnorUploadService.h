// Reads the transmitter's configuration into the offline data set and makes sure that it is complete.
#pragma once

#include "dtm/DeviceModel/transfers/UploadService.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <vector>

class IVirtualMemory;

/// A short or refused reply leaves old values in the data set, and the next download would write them over
/// the transmitter's own. So the upload fails unless every visible parameter of the download list was
/// received. Exempt is the display setting while the transmitter keeps it to itself.
class CVatnorUploadService final : public CUploadService {
public:
    using CUploadService::CUploadService;

private:
    void UploadParameters() override;
    void UploadParameter(int32_t id) override;
    void ExpectDownloadList();
    std::vector<Transmitter::ParameterId> FindMissingParameters() const;
    IVirtualMemory& Offline() const;

    /// The parameters of the download list that the running upload has not received yet.
    std::vector<Transmitter::ParameterId> m_awaited;
};
