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

bool CAuditService::SignalTransaction(Boundary boundary, std::u16string_view failure) {
    bool accepted = false;
    Guard(failure,
          [&] { accepted = m_notification.SignalAuditTrailTransaction(boundary == Boundary::Start); });
    return accepted;
}

bool CAuditService::StartTransaction() {
    if (!m_started)
        return false;
    if (const CAutoLock lock(m_section); m_depth > 0) {
        ++m_depth;
        return true;
    }
    if (!SignalTransaction(Boundary::Start, u"Fail to start audit transaction."))
        return false;
    const CAutoLock lock(m_section);
    ++m_depth;
    return true;
}

bool CAuditService::StopTransaction() {
    if (!m_started)
        return false;
    bool wasOpen = false;
    {
        const CAutoLock lock(m_section);
        wasOpen = m_depth > 0 || m_stopRefused;
        if (m_depth > 0 && --m_depth > 0)
            return true;
    }
    const bool accepted = SignalTransaction(Boundary::Stop, u"Fail to stop audit transaction.");
    const CAutoLock lock(m_section);
    m_stopRefused = wasOpen && !accepted;
    return accepted;
}

void CAuditService::EnsureTransactionOpen() const {
    const CAutoLock lock(m_section);
    if (m_depth == 0 && !m_stopRefused)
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
    if (delivery == AuditDelivery::AtOnce)
        return Send(event, u"Fail to log audit event.");
    const CAutoLock lock(m_section);
    m_cache.emplace_back(event);
}

std::vector<std::u16string> CAuditService::TakeCachedEvents() {
    const CAutoLock lock(m_section);
    return std::exchange(m_cache, {});
}

void CAuditService::LogStandardEvent(std::u16string_view event) {
    Send(event, u"Fail to log standard audit event.");
}

void CAuditService::CommitCachedEvents() {
    constexpr std::u16string_view failure =
        u"Fail to commit cached audit trail event: service not started yet. They are discarded.";
    const std::vector<std::u16string> events = TakeCachedEvents();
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
