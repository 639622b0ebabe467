// Writes the offline data set into the device.
#pragma once

#include "dtm/DeviceModel/transfers/IDownloadService.h"
#include "dtm/DeviceModel/transfers/Transfer.h"

/// A device's own service replaces PrepareParameterList and DownloadParameters.
class CDownloadService : public IDownloadService, protected CTransfer {
public:
    explicit CDownloadService(const CUpDownLoadEnvironment& environment);

    bool PerformDownloadToDevice(bool& aborted) override;
    void AddParameter(int32_t id) override { AddParameterId(id); }
    void Abort(std::u16string_view) override { RequestAbort(); }
    void SetTransferId(std::u16string_view) override { ForgetLateAbort(); }
    bool CheckUnappliedData() override;
    void PrepareParameterList() override {}
    void DownloadParameters() override;

protected:
    std::u16string DescribeFailure(int32_t id) const override;
};
