#include "frame/host/Container.h"

#include "frame/host/Documents.h"

namespace Host {

Container::Container(FrameSettings settings, FrameListener& listener, const Inspector& inspector,
                     std::function<bool()> save)
    : m_settings(std::move(settings))
    , m_listener(listener)
    , m_inspector(inspector)
    , m_save(std::move(save)) {}

void* Container::FindInterface(const GUID& id) {
    if (id == IDtmEvents2::iid && m_settings.version == FrameVersion::Fdt_1_2)
        return nullptr;
    return ComObject::FindInterface(id);
}

HRESULT Container::Serve(const std::function<void()>& body, const std::source_location& call) {
    if (m_closed)
        return E_FAIL;
    m_inspector.CheckThread(call);
    body();
    m_reported.Set();
    return S_OK;
}

HRESULT Container::Decide(VARIANT_BOOL* result, const std::function<bool()>& body,
                          const std::source_location& call) {
    *result = VARIANT_FALSE;
    return Serve([&] { *result = body() ? VARIANT_TRUE : VARIANT_FALSE; }, call);
}

HRESULT Container::SaveRequest(BSTR, VARIANT_BOOL* result) { return Decide(result, m_save); }

HRESULT Container::LockDataSet(BSTR, VARIANT_BOOL* result) {
    return Decide(result, [this] {
        m_inspector.Require(!m_locked, u"The data set was locked twice.");
        return m_locked = !m_lockedByOther;
    });
}

HRESULT Container::UnlockDataSet(BSTR, VARIANT_BOOL* result) {
    return Decide(result, [this] {
        m_inspector.Require(m_locked, u"The data set was unlocked without a lock.");
        return std::exchange(m_locked, false);
    });
}

HRESULT Container::GetXMLSchemaPath(BSTR* path) {
    return Serve([&] { *path = SysAllocString(m_settings.schemaFolder); });
}

HRESULT Container::OnParameterChanged(BSTR, BSTR) {
    return Serve([&] { m_listener.OnParametersChanged(); });
}

HRESULT Container::OnFunctionChanged(BSTR) {
    return Serve([&] { m_listener.OnFunctionsChanged(); });
}

HRESULT Container::OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) {
    return Serve([&] { m_listener.OnFunctionFinished(TextOf(invokeId), success == VARIANT_TRUE); });
}

HRESULT Container::OnApplicationClosed(BSTR invokeId) {
    return Serve([&] { m_listener.OnControlClosed(TextOf(invokeId)); });
}

HRESULT Container::OnPreparedToRelease(BSTR) {
    return Serve([&] { m_reports.preparedToRelease = true; });
}

HRESULT Container::OnErrorMessage(BSTR, BSTR message) {
    return Serve([&] { m_listener.OnError(TextOf(message)); });
}

HRESULT Container::OnOnlineStateChanged(BSTR, VARIANT_BOOL online) {
    return Serve([&] { SetOnline(online == VARIANT_TRUE); });
}

HRESULT Container::OnDtmStateTransition(BSTR, BSTR transition) {
    return Serve([&] {
        const IXMLDOMDocument2 document = m_inspector.Read(TextOf(transition), u"DTMStateSchema");
        SetOnline(ValueOf(document, u"//CurrentState/@fdt:dtmStateMachine") == u"online");
    });
}

void Container::SetOnline(bool online) {
    if (std::exchange(m_reports.online, online) != online)
        m_listener.OnOnlineStateChanged(online);
}

HRESULT Container::OnPreparedToReleaseCommunication(BSTR) {
    return Serve([&] { m_reports.preparedToReleaseCommunication = true; });
}

HRESULT Container::OnProgress(BSTR, BSTR title, int32_t percent, VARIANT_BOOL show) {
    return Serve([&] {
        if (show == VARIANT_TRUE)
            m_listener.OnProgress(TextOf(title), percent);
        else
            m_listener.OnProgressEnded();
    });
}

HRESULT Container::OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) {
    return Serve([&] { FinishTransfer(Transfer::Upload, TextOf(invokeId), success == VARIANT_TRUE); });
}

HRESULT Container::OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) {
    return Serve([&] { FinishTransfer(Transfer::Download, TextOf(invokeId), success == VARIANT_TRUE); });
}

void Container::FinishTransfer(Transfer transfer, std::u16string_view invokeId, bool success) {
    m_reports.transfers.insert_or_assign(std::u16string(invokeId), success);
    m_listener.OnTransferFinished(transfer, invokeId, success);
}

HRESULT Container::OnPrint(BSTR, BSTR functionCall) {
    return Serve([&] {
        m_inspector.Read(TextOf(functionCall), u"DTMFunctionCallSchema");
        m_listener.OnPrint(TextOf(functionCall));
    });
}

HRESULT Container::OnStartTransaction(BSTR, VARIANT_BOOL* result) {
    return Decide(result, [this] { return !std::exchange(m_inAuditTransaction, true); });
}

HRESULT Container::OnAuditTrailEvent(BSTR, BSTR event) {
    return Serve([&] {
        m_inspector.Require(m_inAuditTransaction, u"An audit event came outside a transaction.");
        m_inspector.Read(TextOf(event), u"DTMAuditTrailSchema");
        m_listener.OnAuditEvent(TextOf(event));
    });
}

HRESULT Container::OnEndTransaction(BSTR, VARIANT_BOOL* result) {
    return Decide(result, [this] { return std::exchange(m_inAuditTransaction, false); });
}

HRESULT Container::OpenActiveXControlRequest(BSTR, BSTR functionCall, VARIANT_BOOL* result) {
    return Decide(result, [&] {
        m_inspector.Read(TextOf(functionCall), u"DTMFunctionCallSchema");
        return m_listener.OpenControl(TextOf(functionCall));
    });
}

HRESULT Container::CloseActiveXControlRequest(BSTR invokeId, VARIANT_BOOL* result) {
    return Decide(result, [&] { return m_listener.CloseControl(TextOf(invokeId)); });
}

HRESULT Container::UserDialog(BSTR, BSTR message, BSTR* answer) {
    return Serve([&] {
        const IXMLDOMDocument2 document = m_inspector.Read(TextOf(message), u"FDTUserMessageSchema");
        *answer = SysAllocString(AnswerUserMessage(document, m_listener.Ask(ReadUserMessage(document))));
    });
}

} // namespace Host
