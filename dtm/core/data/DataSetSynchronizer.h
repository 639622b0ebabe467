// When values pass from one data set to the other.
#pragma once

#include "platform/fdt/EditSession.h"

#include <atomic>

class CBinaryBuffer;
class CCommandWorker;
class CCoreContext;

/// The offline set is the configuration that is saved and downloaded. After the online user interface was
/// opened, the online set leads: its values replace the offline ones, but only while it is consistent with
/// the device, so that nothing stale overwrites the configuration. Any thread may call; each operation
/// decides and copies under the lock of the data sets.
class CDataSetSynchronizer {
public:
    CDataSetSynchronizer(const CCoreContext& context, const CCommandWorker& worker)
        : m_context(context)
        , m_worker(worker) {}

    /// The view outlives its control. A change of the offline configuration sets the offline view too.
    void SetView(ViewMode view) { m_onlineView = view == OnlineView; }
    bool OnlineSetLeads() const;
    /// The next save leaves the offline set alone.
    void MarkOnlineDataChanged() { m_onlineDataChanged = true; }

    /// From the acceptance of a transfer until its work is done; the calls come in pairs.
    void BeginTransfer();
    void EndTransfer() { --m_transfers; }
    bool IsTransferring() const { return m_transfers > 0; }

    /// Until EndCalibration the online edits are a wizard's entries. Only its command may take them to the
    /// device, and only the reply to that into the configuration.
    void BeginCalibration() { m_calibrating = true; }
    /// Discards the entries. Does nothing outside a calibration.
    void EndCalibration();
    bool IsCalibrating() const { return m_calibrating; }

    /// Takes the online values, edits included, into the configuration that is about to be saved. True when
    /// the save counts as one of the online view.
    bool PrepareSave();
    /// The same on a user interface's request, whatever the view.
    void SynchronizeOffline();
    /// For a download while the online set leads.
    void PrepareDownload();
    /// After a successful upload the offline set holds what the device holds. The pages' working values stay.
    void TakeOverUpload();
    /// Takes what was applied online into the configuration. The online set is not consistent afterwards.
    void EndCommunication();

    /// Whether the worker has yet to finish applying or writing the edits of the view's data set.
    bool AreEditsAccepted(ViewMode view) const;

private:
    void CopyUnlessStale();
    /// The caller holds the lock of the data sets.
    void Copy(const CBinaryBuffer& source, ViewMode to);

    const CCoreContext& m_context;
    const CCommandWorker& m_worker;
    std::atomic<bool> m_onlineView = false;
    std::atomic<bool> m_onlineDataChanged = false;
    std::atomic<bool> m_calibrating = false;
    std::atomic<int> m_transfers = 0;
};
