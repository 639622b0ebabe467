#include "dtm/DeviceModel/transfers/Transfer.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/DataSetImage.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/exchange/IIdentificationService.h"
#include "dtm/DeviceModel/records/IAuditService.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/documents/AuditTrailEvent.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/threads/Clock.h"

#include <optional>

namespace {
/// Gives the frame time to show the progress display.
constexpr DWORD PauseBeforeTransfer = 20;
} // namespace

CTransfer::CTransfer(const CUpDownLoadEnvironment& environment, const Texts& texts)
    : m_environment(environment)
    , m_texts(texts) {}

CTransfer::Outcome CTransfer::Run(const std::function<void()>& transfer,
                                  const std::function<void(Outcome)>& finish) {
    m_running = true;
    ReportProgress(0);
    const bool audited = m_environment.audit.StartTransaction();
    if (audited)
        LogAuditEvent(m_texts.started);

    Outcome outcome = Outcome::WrongDevice;
    if (m_environment.identification && m_environment.identification->IsExpectedDeviceTypeConnected()) {
        outcome = Exchange(transfer, finish);
    } else {
        ReportProgress(100);
        m_environment.notification.SignalError(GetLanguageSupport().GetText(u"ERROR_CONNECTED_DEVICE"));
    }
    m_abort = false;
    m_running = false;

    if (audited) {
        LogAuditEvent(outcome == Outcome::Finished  ? m_texts.finished
                      : outcome == Outcome::Aborted ? m_texts.aborted
                                                    : m_texts.failed);
        m_environment.audit.StopTransaction();
    }
    return outcome;
}

CTransfer::Outcome CTransfer::Exchange(const std::function<void()>& transfer,
                                       const std::function<void(Outcome)>& finish) {
    IVirtualMemory& offline = m_environment.parameters.GetDataSet(OfflineDataSet);
    const IVirtualMemory* previous = nullptr;
    std::optional<CDataSetImage> before;
    const CBaseException error = KeepError([&] {
        Sleep(PauseBeforeTransfer);
        previous = m_environment.parameters.GetCurrentDataSet();
        m_environment.parameters.SelectDataSet(OfflineDataSet);
        before.emplace(offline);
        transfer();
        DiscardEdits(offline); // they are those of updaters
    });

    Outcome outcome = m_abort ? Outcome::Aborted : Outcome::Finished;
    if (error.IsSet()) {
        outcome = Outcome::Failed;
        LogError(error);
    }
    ReportProgress(100);
    if (outcome == Outcome::Finished)
        m_environment.dtmStatus.SetDataSetState(DataSetState::AllDataLoaded);

    // A download restores too: its replies have replaced values that were still to be written.
    if (outcome != Outcome::Finished && before)
        LogErrors([&] {
            before->Restore();
            AdaptToValues(offline);
            m_environment.persistenceManager.SetDirty(); // the frame may have saved what is taken back
        });
    if (previous)
        LogErrors([&] { m_environment.parameters.SelectDataSetByName(*previous); });
    LogErrors([&] { finish(outcome); });
    return outcome;
}

void CTransfer::ForEachParameter(size_t total, const std::function<Step(int32_t)>& exchange) {
    for (size_t i = 0; i < m_parameterIds.size() && !m_abort; ++i) {
        const int32_t id = m_parameterIds[i];
        const Step step =
            ReportAndRethrow([&] { return exchange(id); }, [&](const CBaseException&) { LogFailure(id); });
        if (step == Step::Done)
            ReportProgress(i, total);
    }
}

void CTransfer::LogFailure(int32_t id) const {
    m_environment.commonServices.GetLogger().Log(IDeviceModelLogger::Error, FailureCaption(),
                                                 DescribeFailure(id));
}

void CTransfer::Fail(const std::u16string& message) const {
    m_environment.notification.SignalError(message);
    throw CBaseException::WithMessage(message);
}

void CTransfer::ReportProgress(int32_t percent) {
    m_environment.notification.SignalProgress(GetLanguageSupport().GetText(m_texts.progress), percent,
                                              percent < 100 ? ProgressDisplay::Show : ProgressDisplay::Close);
}

void CTransfer::ReportProgress(size_t position, size_t total) {
    ReportProgress(static_cast<int32_t>(position * 100 / total));
}

void CTransfer::ForgetLateAbort() {
    if (!m_running) // a running transfer may not have seen the abort yet
        m_abort = false;
}

void CTransfer::LogAuditEvent(std::u16string_view text) {
    LogErrors([&] {
        CAuditTrailEvent event;
        event.InitFunctionEvent(text);
        m_environment.audit.LogEvent(event.GetXML());
    });
}
