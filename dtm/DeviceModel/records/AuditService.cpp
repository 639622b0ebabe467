#include "dtm/DeviceModel/records/AuditService.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/base/BaseException.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"

#include <utility>

template <class Body>
bool CAuditService::Guard(std::u16string_view failure, Body&& body) {
    try {
        std::forward<Body>(body)();
        return true;
    } catch (const CBaseException& error) {
        LogFailure(failure, error.Format(u"%s %m %d"));
    } catch (...) {
        LogFailure(failure, {});
    }
    return false;
}

void CAuditService::LogFailure(std::u16string_view caption, std::u16string_view message) const {
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, caption, message);
}

bool CAuditService::SwitchTransaction(bool open, std::u16string_view failure) {
    if (!m_started)
        return false;
    bool accepted = false;
    Guard(failure, [&] { accepted = m_notification.SignalAuditTrailTransaction(open); });
    if (accepted)
        m_transactionOpen = open;
    return accepted;
}

bool CAuditService::StartTransaction() {
    return SwitchTransaction(true, u"Fail to start audit transaction.");
}

bool CAuditService::StopTransaction() { return SwitchTransaction(false, u"Fail to stop audit transaction."); }

void CAuditService::EnsureTransactionOpen() const {
    if (!m_transactionOpen)
        throw CBaseException::WithMessage(GetLanguageSupport().GetText(u"AUDIT_TRAIL_NOT_STARTED"));
}

void CAuditService::Send(std::u16string_view event, std::u16string_view failure) {
    if (!m_started) {
        LogFailure(u"Fail to log audit trail event: service not started yet.", event);
        return;
    }
    Guard(failure, [&] {
        EnsureTransactionOpen();
        m_notification.SignalAuditTrailEvent(event);
    });
}

void CAuditService::LogEvent(std::u16string_view event, AuditDelivery delivery) {
    if (delivery == AuditDelivery::Cached)
        m_cache.emplace_back(event);
    else
        Send(event, u"Fail to log audit event.");
}

void CAuditService::LogStandardEvent(std::u16string_view event) {
    Send(event, u"Fail to log standard audit event.");
}

void CAuditService::CommitCachedEvents() {
    constexpr std::u16string_view failure =
        u"Fail to commit cached audit trail event: service not started yet. They are discarded.";
    const std::vector<std::u16string> events = std::exchange(m_cache, {});
    if (!m_started) {
        LogFailure(failure, {});
        return;
    }
    Guard(failure, [&] {
        EnsureTransactionOpen();
        for (const std::u16string& event : events)
            m_notification.SignalAuditTrailEvent(event);
    });
}
