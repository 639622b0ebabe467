// Writes the offline parameters into the transmitter, in the order and under the rules that it needs.
#pragma once

#include "dtm/DeviceModel/transfers/DownloadService.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

#include <map>

class IVirtualMemory;

class CVatnorDownloadService final : public CDownloadService {
public:
    using CDownloadService::CDownloadService;

    void PrepareParameterList() override;
    void DownloadParameters() override;

private:
    /// The factors and offsets with which the download began.
    using SavedValues = std::map<Transmitter::ParameterId, double>;

    SavedValues SaveValues() const;
    void DownloadParameter(Transmitter::ParameterId id, const SavedValues& saved);
    /// False when the device shall not get it.
    bool PrepareParameter(Transmitter::ParameterId id, const SavedValues& saved);
    void PutBack(Transmitter::ParameterId id, double value);
    bool IsLeftOut(Transmitter::ParameterId id, const Transmitter::OutputRow& output) const;
    bool IsFlow(const Transmitter::OutputRow& output) const;
    IVirtualMemory& Offline() const;
};
