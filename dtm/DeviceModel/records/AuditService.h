// Keeps the conversation with the frame's audit trail.
#pragma once

#include "dtm/DeviceModel/records/IAuditService.h"

#include <atomic>
#include <string>
#include <vector>

class ICommonServices;
class IDTMNotification;

/// Transfers and the frame's changes of values come from different threads. Events are kept back on one
/// thread only.
class CAuditService final : public IAuditService {
public:
    CAuditService(ICommonServices& commonServices, IDTMNotification& notification)
        : m_commonServices(commonServices)
        , m_notification(notification) {}

    void Start() override { m_started = true; }
    void Stop() override { m_started = false; }
    bool IsStarted() const override { return m_started; }
    bool StartTransaction() override;
    bool StopTransaction() override;
    void LogEvent(std::u16string_view event, AuditDelivery delivery) override;
    void LogStandardEvent(std::u16string_view event) override;
    void CommitCachedEvents() override;
    void DiscardCachedEvents() override { m_cache.clear(); }

private:
    bool SwitchTransaction(bool open, std::u16string_view failure);
    void Send(std::u16string_view event, std::u16string_view failure);
    void EnsureTransactionOpen() const;
    /// Runs the body; a failure ends as one line under the caption. True when there was none.
    template <class Body>
    bool Guard(std::u16string_view failure, Body&& body);
    void LogFailure(std::u16string_view caption, std::u16string_view message) const;

    ICommonServices& m_commonServices;
    IDTMNotification& m_notification;
    std::vector<std::u16string> m_cache;
    std::atomic<bool> m_started = false;
    std::atomic<bool> m_transactionOpen = false;
};
