// Reads the device's configuration into the offline data set.
#pragma once

#include "dtm/DeviceModel/transfers/IUploadService.h"
#include "dtm/DeviceModel/transfers/Transfer.h"

class CUploadService : public IUploadService, protected CTransfer {
public:
    explicit CUploadService(const CUpDownLoadEnvironment& environment);

    bool PerformUploadFromDevice(bool& aborted) override;
    void AddParameter(int32_t id) override { AddParameterId(id); }
    void Abort(std::u16string_view) override { RequestAbort(); }
    void SetTransferId(std::u16string_view) override { ForgetLateAbort(); }
    bool DiscardUnappliedData() override;
    void PrepareParameterList() override {}

protected:
    /// Does all reads of an upload; throws when the upload fails.
    virtual void UploadParameters();
    virtual void UploadParameter(int32_t id);
    /// Calls UploadParameter for the whole list; progress counts towards `total`.
    void ReadParameters(size_t total);
    std::u16string DescribeFailure(int32_t id) const override;
    std::u16string_view FailureCaption() const override { return u"Error during upload"; }
};
