#include "dtm/DeviceModel/transfers/OnlineConsistencyService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/Measurements.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/documents/IUIManager.h"
#include "platform/fdt/DtmWords.h"
#include "platform/fdt/NotificationKind.h"

void COnlineConsistencyService::AnnounceRun() {
    m_cancelRequested = false;
    m_announced = true;
}

void COnlineConsistencyService::Cancel() {
    m_cancelRequested = true;
    Invalidate();
}

bool COnlineConsistencyService::CreateConsistentOnlineDataSet() {
    if (!m_announced.exchange(false))
        m_cancelRequested = false;
    m_notification.SignalProgress({}, 0, ProgressDisplay::Show);
    m_uiManager.NotifyAll(ConsistencyRunStarted, {});
    m_uiManager.NotifyAll(ConsistencyProgress, u"0");

    const bool wasRead = !KeepError([this] { ReadDataSet(); }).IsSet();
    const bool success = !KeepError([this] { DiscardUpdaterEdits(m_dataSet); }).IsSet() && wasRead;
    if (!success)
        ClearOptimizer();
    m_consistent = success;

    ReportProgress(100);
    const bool canceled = m_cancelRequested.exchange(false);
    // What the run did not get to is as old as the last one that succeeded.
    if (!success && !canceled)
        ForgetMeasurements(m_dataSet);
    m_uiManager.NotifyAll(ConsistencyRunEnded, success    ? ConsistencyResult::Success
                                               : canceled ? ConsistencyResult::Canceled
                                                          : ConsistencyResult::Error);
    m_notification.SignalProgress({}, 100, ProgressDisplay::Close);
    return success;
}

void COnlineConsistencyService::ReadDataSet() {
    // A reply that equals the main buffer leaves a pending edit in place, where it would look like the
    // device's value.
    DiscardEdits(m_dataSet);

    std::vector<int32_t> visible, hidden;
    {
        const CDataSetLock lock(m_dataSet);
        for (const int32_t id :
             m_readAll ? m_dataSet.GetReadableParameterIds() : m_dataSet.GetParameterIdsWithUpdaters())
            (m_dataSet.GetPrimitiveParameter(id).IsVisible() ? visible : hidden).push_back(id);
    }
    ReadParameters(OneForEachCommand(std::move(visible)));
    // The replies may have made some of these visible.
    for (const int32_t id : hidden) {
        StopIfCanceled();
        m_communication.ReadParameter(id, WhenHidden::Skip);
    }
}

void COnlineConsistencyService::ClearOptimizer() {
    if (ICommunicationOptimizer* optimizer = m_communication.GetCommunicationOptimizer())
        optimizer->Clear();
}

/// With an optimizer one parameter for each read command is enough: its reply carries the others.
std::vector<int32_t> COnlineConsistencyService::OneForEachCommand(std::vector<int32_t> ids) {
    // It also covers reads that are only queued, as the user interfaces do at any time. Their commands must
    // not be skipped.
    ClearOptimizer();
    if (ICommunicationOptimizer* optimizer = m_communication.GetCommunicationOptimizer())
        std::erase_if(ids, [&](int32_t id) {
            if (!optimizer->NeedsRead(id))
                return true;
            optimizer->Insert(id);
            return false;
        });
    return ids;
}

void COnlineConsistencyService::ReadParameters(const std::vector<int32_t>& ids) {
    for (size_t i = 0; i < ids.size(); ++i) {
        StopIfCanceled();
        // Read even if an updater has hidden it by now, because its reply carries other parameters.
        m_communication.ReadParameter(ids[i], WhenHidden::Read);
        ReportProgress(static_cast<int32_t>((i + 1) * 100 / ids.size()));
    }
}

void COnlineConsistencyService::StopIfCanceled() const {
    if (m_cancelRequested)
        throw CBaseException::WithMessage(u"Online Consistency Aborted");
}

void COnlineConsistencyService::ReportProgress(int32_t percent) {
    m_notification.SignalProgress({}, percent, ProgressDisplay::Show);
    m_uiManager.NotifyAll(ConsistencyProgress, CConversions::int_to_string(percent));
}
