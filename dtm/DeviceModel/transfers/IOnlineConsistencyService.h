// Keeps the online data set in step with the device.
#pragma once

class IOnlineConsistencyService {
public:
    virtual ~IOnlineConsistencyService() = default;

    /// Reads the data set from the device in one run; false when it failed or was cancelled.
    virtual bool CreateConsistentOnlineDataSet() = 0;
    virtual bool IsConsistent() const = 0;
    virtual void Invalidate() = 0;
    /// Call it when the work begins that leads to a run, such as the identity check. It forgets an earlier
    /// cancel, and a cancel from now on counts for the next run.
    virtual void AnnounceRun() = 0;
    /// Stops the current or announced run before its next read; other runs are not affected. From any thread.
    virtual void Cancel() = 0;
    /// Otherwise only the parameters with updaters are read.
    virtual bool GetReadAllParameters() const = 0;
    virtual void SetReadAllParameters(bool readAll) = 0;
    virtual void SetConsistent() = 0;
};
