// The device model's access to the frame's audit trail.
#pragma once

#include <string_view>

/// A cached event waits for CommitCachedEvents.
enum class AuditDelivery : bool { AtOnce, Cached };

/// No operation throws: auditing never breaks what is being audited.
class IAuditService {
public:
    virtual ~IAuditService() = default;

    virtual void Start() = 0;
    virtual void Stop() = 0;
    virtual bool IsStarted() const = 0;
    /// Transactions nest: the frame hears only the outermost start and stop. False when the frame refused; a
    /// refused start needs no stop.
    virtual bool StartTransaction() = 0;
    virtual bool StopTransaction() = 0;
    virtual void LogEvent(std::u16string_view event, AuditDelivery delivery = AuditDelivery::AtOnce) = 0;
    virtual void LogStandardEvent(std::u16string_view event) = 0;
    virtual void CommitCachedEvents() = 0;
    virtual void DiscardCachedEvents() = 0;
};
