// Reading a whole configuration out of the device.
#pragma once

#include <cstdint>
#include <string_view>

class IUploadService {
public:
    virtual ~IUploadService() = default;

    /// Reads the listed parameters into the offline data set; true when all of it succeeded. An upload that
    /// fails or is aborted leaves the data set, its edits included, as it was.
    virtual bool PerformUploadFromDevice(bool& aborted) = 0;
    virtual void AddParameter(int32_t id) = 0;
    /// Ends the running upload, or the one requested and not yet begun, before its next parameter. From any
    /// thread.
    virtual void Abort(std::u16string_view transferId) = 0;
    /// Announces a new upload.
    virtual void SetTransferId(std::u16string_view transferId) = 0;
    virtual bool DiscardUnappliedData() = 0;
    /// Called inside every upload before the first read.
    virtual void PrepareParameterList() = 0;
};
