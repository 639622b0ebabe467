#include "dtm/core/data/DataSetSynchronizer.h"

#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/transfers/IOnlineConsistencyService.h"
#include "dtm/DtmSpecific/tables/CoreLists.h"
#include "dtm/core/CoreContext.h"
#include "dtm/core/data/KeptEdits.h"
#include "dtm/core/worker/CommandWorker.h"

using Buffer = IVirtualMemory::Buffer;

bool CDataSetSynchronizer::OnlineSetLeads() const {
    return m_onlineView && m_context.Consistency().IsConsistent();
}

void CDataSetSynchronizer::BeginTransfer() {
    const CDataSetLock lock(m_context.Offline()); // a copy that has begun ends first
    ++m_transfers;
}

void CDataSetSynchronizer::EndCalibration() {
    const CDataSetLock lock(m_context.Offline());
    if (m_calibrating.exchange(false))
        DiscardEdits(m_context.Online());
}

bool CDataSetSynchronizer::PrepareSave() {
    const CDataSetLock lock(m_context.Offline());
    if (m_onlineDataChanged.exchange(false) || !m_onlineView)
        return false;
    CopyUnlessStale();
    return true;
}

void CDataSetSynchronizer::SynchronizeOffline() {
    const CDataSetLock lock(m_context.Offline());
    CopyUnlessStale();
}

void CDataSetSynchronizer::CopyUnlessStale() {
    if (IsTransferring() || !m_context.Consistency().IsConsistent())
        return;
    const bool editsCancelled = m_worker.Has([](const CommandRequest& request) {
        return request.Is(EditSessionAction::DiscardEdits, OnlineView);
    });
    Copy(m_context.Online().GetBuffer(editsCancelled || m_calibrating ? Buffer::Main : Buffer::Edit),
         OfflineView);
}

void CDataSetSynchronizer::PrepareDownload() {
    const CDataSetLock lock(m_context.Offline());
    // What is downloaded will be the device's, so it counts as applied in both sets.
    if (!m_calibrating)
        ApplyEdits(m_context.Online());
    Copy(m_context.Online().GetBuffer(Buffer::Main), OfflineView);
}

void CDataSetSynchronizer::TakeOverUpload() {
    const CDataSetLock lock(m_context.Offline());
    // Not what a user has typed into the offline set meanwhile: the device does not hold that.
    CBinaryBuffer uploaded = m_context.Offline().GetBuffer(Buffer::Main);
    for (const int32_t id : Transmitter::WorkingValues) {
        const CValueWrapper& kept = m_context.Online().GetPrimitiveParameter(id).GetValueWrapper();
        uploaded.WriteBytes(kept.GetOffset(), {kept.GetRawValue(), kept.GetSize()});
    }
    Copy(uploaded, OnlineView);
    m_context.Consistency().SetConsistent();
}

void CDataSetSynchronizer::EndCommunication() {
    const CDataSetLock lock(m_context.Offline());
    if (OnlineSetLeads() && !IsTransferring())
        Copy(m_context.Online().GetBuffer(Buffer::Main), OfflineView);
    m_context.Consistency().Invalidate();
}

bool CDataSetSynchronizer::AreEditsAccepted(ViewMode view) const {
    return m_worker.Has([view](const CommandRequest& request) {
        return request.Is(EditSessionAction::ApplyEdits, view) ||
               request.Is(EditSessionAction::WriteParameter, view);
    });
}

void CDataSetSynchronizer::Copy(const CBinaryBuffer& source, ViewMode to) {
    IVirtualMemory& target = m_context.DataSet(to);
    if (source.IsEqual(target.GetBuffer(Buffer::Main)) && source.IsEqual(target.GetBuffer(Buffer::Edit)))
        return;

    const CKeptEdits edits(target);
    IParameterBufferAdministration& buffers = *target.GetBufferAdministration();
    buffers.CopyBufferFrom(source);
    buffers.ApplyEditBuffer();
    AdaptToValues(target);
    if (AreEditsAccepted(to))
        edits.Restore();
}
