// The frame as its DTM calls it.
#pragma once

#include "frame/host/Inspector.h"
#include "platform/com/Object.h"
#include "platform/fdt/IDtmAuditTrailEvents.h"
#include "platform/fdt/IDtmEvents.h"
#include "platform/fdt/IDtmEvents2.h"
#include "platform/fdt/IFdtActiveX.h"
#include "platform/fdt/IFdtContainer.h"
#include "platform/fdt/IFdtDialog.h"
#include "platform/threads/Wait.h"

#include <functional>
#include <map>

namespace Host {

/// Keeps the lock of the data set and what the DTM last reported, and passes the rest on to the listener.
/// Belongs to the frame's thread.
class Container final : public ComObject<IFdtContainer, IDtmEvents, IDtmEvents2, IDtmAuditTrailEvents,
                                         IFdtActiveX, IFdtDialog> {
public:
    /// What the DTM has reported so far.
    struct Reports {
        bool online = false;
        bool preparedToRelease = false;
        bool preparedToReleaseCommunication = false;
        /// Whether each finished transfer succeeded, by its invoke id.
        std::map<std::u16string, bool, std::less<>> transfers;
    };

    /// `save` saves the DTM and tells whether its stream was kept. All three are used until Close.
    Container(FrameSettings settings, FrameListener& listener, const Inspector& inspector,
              std::function<bool()> save);

    /// A DTM that still calls afterwards gets E_FAIL.
    void Close() { m_closed = true; }

    Reports& GetReports() { return m_reports; }
    /// Set with each new report.
    const Event& Reported() const { return m_reported; }

    bool IsDataSetLocked() const { return m_locked; }
    /// While it is, the DTM is refused the lock.
    void SetLockedByOther(bool locked) { m_lockedByOther = locked; }

    HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* result) override;
    HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* result) override;
    HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* result) override;
    HRESULT GetXMLSchemaPath(BSTR* path) override;

    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override;
    HRESULT OnFunctionChanged(BSTR systemTag) override;
    HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnApplicationClosed(BSTR invokeId) override;
    HRESULT OnPreparedToRelease(BSTR systemTag) override;
    HRESULT OnScanResponse(BSTR, BSTR) override { return E_NOTIMPL; }
    HRESULT OnErrorMessage(BSTR systemTag, BSTR message) override;
    HRESULT OnOnlineStateChanged(BSTR systemTag, VARIANT_BOOL online) override;
    HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) override;
    HRESULT OnProgress(BSTR systemTag, BSTR title, int32_t percent, VARIANT_BOOL show) override;
    HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnPrint(BSTR systemTag, BSTR functionCall) override;
    HRESULT OnDtmStateTransition(BSTR systemTag, BSTR transition) override;

    HRESULT OnStartTransaction(BSTR systemTag, VARIANT_BOOL* result) override;
    HRESULT OnAuditTrailEvent(BSTR systemTag, BSTR event) override;
    HRESULT OnEndTransaction(BSTR systemTag, VARIANT_BOOL* result) override;

    HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* result) override;
    HRESULT CloseActiveXControlRequest(BSTR invokeId, VARIANT_BOOL* result) override;
    HRESULT UserDialog(BSTR systemTag, BSTR message, BSTR* answer) override;

private:
    void* FindInterface(const GUID& id) override;

    /// Every call of the DTM passes through one of these two.
    HRESULT Serve(const std::function<void()>& body,
                  const std::source_location& call = std::source_location::current());
    HRESULT Decide(VARIANT_BOOL* result, const std::function<bool()>& body,
                   const std::source_location& call = std::source_location::current());

    void SetOnline(bool online);
    void FinishTransfer(Transfer transfer, std::u16string_view invokeId, bool success);

    const FrameSettings m_settings;
    FrameListener& m_listener;
    const Inspector& m_inspector;
    const std::function<bool()> m_save;
    Reports m_reports;
    Event m_reported{Event::Reset::Auto};
    bool m_closed = false;
    bool m_locked = false;
    bool m_lockedByOther = false;
    bool m_inAuditTransaction = false;
};

} // namespace Host
