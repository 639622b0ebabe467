// Sends events to the frame's audit trail, grouped into transactions.
#pragma once

#include "dtm/DeviceModel/records/IAuditService.h"
#include "platform/threads/CriticalSection.h"

#include <atomic>
#include <string>
#include <vector>

class ICommonServices;
class IDTMNotification;

/// Any thread may call it. The frame is never called with the lock held.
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
    void DiscardCachedEvents() override { TakeCachedEvents(); }

private:
    enum class Boundary { Start, Stop };

    /// True when the frame accepts it.
    bool SignalTransaction(Boundary boundary, std::u16string_view failure);
    std::vector<std::u16string> TakeCachedEvents();
    void Send(std::u16string_view event, std::u16string_view failure);
    void EnsureTransactionOpen() const;
    /// Runs the body and logs a failure under the caption. True on success.
    template <class Body>
    bool Guard(std::u16string_view failure, Body&& body);
    void LogFailure(std::u16string_view caption, std::u16string_view message) const;

    ICommonServices& m_commonServices;
    IDTMNotification& m_notification;
    std::atomic<bool> m_started = false;

    mutable CriticalSection m_section;
    // Guarded by m_section.
    std::vector<std::u16string> m_cache;
    /// The number of starts that have not been stopped yet.
    int32_t m_depth = 0;
    /// The frame refused the last stop, so its transaction is still open.
    bool m_stopRefused = false;
};
