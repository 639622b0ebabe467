// Writing a whole configuration into the device.
#pragma once

#include <cstdint>
#include <string_view>

class IDownloadService {
public:
    virtual ~IDownloadService() = default;

    /// Writes the listed parameters of the offline data set; true when all of it succeeded.
    virtual bool PerformDownloadToDevice(bool& aborted) = 0;
    virtual void AddParameter(int32_t id) = 0;
    /// Ends the running download, or the one requested and not yet begun, before its next parameter. From any
    /// thread.
    virtual void Abort(std::u16string_view transferId) = 0;
    /// Announces a new download.
    virtual void SetTransferId(std::u16string_view transferId) = 0;
    /// Asks the user whether unapplied edits may be discarded; false when the download is not to run.
    virtual bool CheckUnappliedData() = 0;
    /// Called inside every download before the first write.
    virtual void PrepareParameterList() = 0;
    virtual void DownloadParameters() = 0;
};
