// Writes the offline parameters into the transmitter, in the order that it needs.
#pragma once

#include "dtm/DeviceModel/transfers/DownloadService.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <optional>
#include <vector>

class CDownloadPlan;
class IVirtualMemory;
struct HartStatus;

/// After a successful download the transmitter holds every visible value of the download list, or the frame
/// has been told which it does not hold. The data set keeps the user's values in any case. A configuration
/// that the connected transmitter cannot take fails before the first write.
class CVatnorDownloadService final : public CDownloadService {
public:
    using CDownloadService::CDownloadService;

    void PrepareParameterList() override;
    void DownloadParameters() override;

private:
    using ParameterId = Transmitter::ParameterId;

    void CheckConfiguration(const CDownloadPlan& plan) const;
    Step DownloadParameter(ParameterId id, const CDownloadPlan& plan);
    bool Write(ParameterId id) const;
    std::optional<HartStatus> TryAlarmCode() const;
    bool AcceptsDisplaySetting(const CDownloadPlan& plan);
    void ReportDifferences(const CDownloadPlan& plan);
    void EraseMatching(std::vector<ParameterId>& ids, const CDownloadPlan& plan);
    void Measure() const;
    /// The firmware version, and the model that has been read already, are unknown afterwards if this
    /// transmitter doesn't tell them.
    void ForgetFormerDevice() const;
    bool IsVisible(ParameterId id) const;
    IVirtualMemory& Offline() const;

    // The state of the running download.
    bool m_accessRefused = false;
    /// The visible parameters that were not written.
    std::vector<ParameterId> m_leftOut;
    /// Those for which the transmitter has confirmed another value than was sent.
    std::vector<ParameterId> m_taken;
};
