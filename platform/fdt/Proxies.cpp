// The interfaces that cross threads, one line for each method. Proxy.h tells how it works.
#include "platform/com/Proxy.h"
#include "platform/fdt/IDtm.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IDtmAuditTrailEvents.h"
#include "platform/fdt/IDtmEvents.h"
#include "platform/fdt/IDtmEvents2.h"
#include "platform/fdt/IDtmParameter.h"
#include "platform/fdt/IDtmScanResultEvents.h"
#include "platform/fdt/IExplorerContainer.h"
#include "platform/fdt/IFdtActiveX.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/fdt/IFdtCommunicationEvents.h"
#include "platform/fdt/IFdtCommunicationEvents2.h"
#include "platform/fdt/IFdtContainer.h"
#include "platform/fdt/IFdtDialog.h"
#include "platform/fdt/IFdtTopology.h"
#include "platform/fdt/IUpdateUI.h"

namespace {

class UpdateUIProxy final : public Proxy<IUpdateUI> {
    using Proxy::Proxy;
    HRESULT Notify(int32_t kind, VARIANT text) override { return Call(&IUpdateUI::Notify, kind, text); }
};
const ProxyRegistration<UpdateUIProxy> updateUIProxy;

class DtmProxy final : public Proxy<IDtm> {
    using Proxy::Proxy;
    HRESULT Environment(BSTR systemTag, IFdtContainer* container, VARIANT_BOOL* result) override {
        return Call(&IDtm::Environment, systemTag, container, result);
    }
    HRESULT InitNew(BSTR deviceType, VARIANT_BOOL* result) override {
        return Call(&IDtm::InitNew, deviceType, result);
    }
    HRESULT Config(BSTR userInfo, VARIANT_BOOL* result) override {
        return Call(&IDtm::Config, userInfo, result);
    }
    HRESULT SetCommunication(IFdtCommunication* communication, VARIANT_BOOL* result) override {
        return Call(&IDtm::SetCommunication, communication, result);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* result) override { return Call(&IDtm::PrepareToRelease, result); }
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* result) override {
        return Call(&IDtm::PrepareToReleaseCommunication, result);
    }
    HRESULT ReleaseCommunication(VARIANT_BOOL* result) override {
        return Call(&IDtm::ReleaseCommunication, result);
    }
    HRESULT PrepareToDelete(VARIANT_BOOL* result) override { return Call(&IDtm::PrepareToDelete, result); }
    HRESULT SetLanguage(int32_t languageId, VARIANT_BOOL* result) override {
        return Call(&IDtm::SetLanguage, languageId, result);
    }
    HRESULT GetFunctions(BSTR operationPhase, BSTR* functions) override {
        return Call(&IDtm::GetFunctions, operationPhase, functions);
    }
    HRESULT InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* result) override {
        return Call(&IDtm::InvokeFunctionRequest, invokeId, functionCall, result);
    }
    HRESULT PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* result) override {
        return Call(&IDtm::PrivateDialogEnabled, enabled, result);
    }
};
const ProxyRegistration<DtmProxy> dtmProxy;

class DtmParameterProxy final : public Proxy<IDtmParameter> {
    using Proxy::Proxy;
    HRESULT GetParameters(BSTR parameterPath, BSTR* document) override {
        return Call(&IDtmParameter::GetParameters, parameterPath, document);
    }
    HRESULT SetParameters(BSTR parameterPath, BSTR document, VARIANT_BOOL* result) override {
        return Call(&IDtmParameter::SetParameters, parameterPath, document, result);
    }
};
const ProxyRegistration<DtmParameterProxy> dtmParameterProxy;

class DtmActiveXControlProxy final : public Proxy<IDtmActiveXControl> {
    using Proxy::Proxy;
    HRESULT Init(BSTR invokeId, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* result) override {
        return Call(&IDtmActiveXControl::Init, invokeId, functionCall, dtm, result);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* result) override {
        return Call(&IDtmActiveXControl::PrepareToRelease, result);
    }
};
const ProxyRegistration<DtmActiveXControlProxy> dtmActiveXControlProxy;

class FdtContainerProxy final : public Proxy<IFdtContainer> {
    using Proxy::Proxy;
    HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IFdtContainer::SaveRequest, systemTag, result);
    }
    HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IFdtContainer::LockDataSet, systemTag, result);
    }
    HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IFdtContainer::UnlockDataSet, systemTag, result);
    }
    HRESULT GetXMLSchemaPath(BSTR* path) override { return Call(&IFdtContainer::GetXMLSchemaPath, path); }
};
const ProxyRegistration<FdtContainerProxy> fdtContainerProxy;

class DtmEventsProxy final : public Proxy<IDtmEvents> {
    using Proxy::Proxy;
    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override {
        return Call(&IDtmEvents::OnParameterChanged, systemTag, parameters);
    }
    HRESULT OnFunctionChanged(BSTR systemTag) override {
        return Call(&IDtmEvents::OnFunctionChanged, systemTag);
    }
    HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) override {
        return Call(&IDtmEvents::OnInvokedFunctionFinished, invokeId, success);
    }
    HRESULT OnApplicationClosed(BSTR invokeId) override {
        return Call(&IDtmEvents::OnApplicationClosed, invokeId);
    }
    HRESULT OnPreparedToRelease(BSTR systemTag) override {
        return Call(&IDtmEvents::OnPreparedToRelease, systemTag);
    }
    HRESULT OnScanResponse(BSTR invokeId, BSTR response) override {
        return Call(&IDtmEvents::OnScanResponse, invokeId, response);
    }
    HRESULT OnErrorMessage(BSTR systemTag, BSTR message) override {
        return Call(&IDtmEvents::OnErrorMessage, systemTag, message);
    }
    HRESULT OnOnlineStateChanged(BSTR systemTag, VARIANT_BOOL online) override {
        return Call(&IDtmEvents::OnOnlineStateChanged, systemTag, online);
    }
    HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) override {
        return Call(&IDtmEvents::OnPreparedToReleaseCommunication, systemTag);
    }
    HRESULT OnProgress(BSTR systemTag, BSTR title, int32_t percent, VARIANT_BOOL show) override {
        return Call(&IDtmEvents::OnProgress, systemTag, title, percent, show);
    }
    HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) override {
        return Call(&IDtmEvents::OnUploadFinished, invokeId, success);
    }
    HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) override {
        return Call(&IDtmEvents::OnDownloadFinished, invokeId, success);
    }
    HRESULT OnPrint(BSTR systemTag, BSTR functionCall) override {
        return Call(&IDtmEvents::OnPrint, systemTag, functionCall);
    }
};
const ProxyRegistration<DtmEventsProxy> dtmEventsProxy;

class DtmEvents2Proxy final : public Proxy<IDtmEvents2> {
    using Proxy::Proxy;
    HRESULT OnDtmStateTransition(BSTR systemTag, BSTR transition) override {
        return Call(&IDtmEvents2::OnDtmStateTransition, systemTag, transition);
    }
};
const ProxyRegistration<DtmEvents2Proxy> dtmEvents2Proxy;

class DtmScanResultEventsProxy final : public Proxy<IDtmScanResultEvents> {
    using Proxy::Proxy;
    HRESULT OnScanResponse(BSTR invokeId, BSTR response) override {
        return Call(&IDtmScanResultEvents::OnScanResponse, invokeId, response);
    }
};
const ProxyRegistration<DtmScanResultEventsProxy> dtmScanResultEventsProxy;

class DtmAuditTrailEventsProxy final : public Proxy<IDtmAuditTrailEvents> {
    using Proxy::Proxy;
    HRESULT OnStartTransaction(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IDtmAuditTrailEvents::OnStartTransaction, systemTag, result);
    }
    HRESULT OnAuditTrailEvent(BSTR systemTag, BSTR event) override {
        return Call(&IDtmAuditTrailEvents::OnAuditTrailEvent, systemTag, event);
    }
    HRESULT OnEndTransaction(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IDtmAuditTrailEvents::OnEndTransaction, systemTag, result);
    }
};
const ProxyRegistration<DtmAuditTrailEventsProxy> dtmAuditTrailEventsProxy;

class ExplorerContainerProxy final : public Proxy<IExplorerContainer> {
    using Proxy::Proxy;
    HRESULT OnExplorerEventA(BSTR first, BSTR second) override {
        return Call(&IExplorerContainer::OnExplorerEventA, first, second);
    }
    HRESULT OnExplorerEventB(BSTR first, BSTR second) override {
        return Call(&IExplorerContainer::OnExplorerEventB, first, second);
    }
    HRESULT OnExplorerEventC(BSTR first, BSTR second) override {
        return Call(&IExplorerContainer::OnExplorerEventC, first, second);
    }
};
const ProxyRegistration<ExplorerContainerProxy> explorerContainerProxy;

class FdtActiveXProxy final : public Proxy<IFdtActiveX> {
    using Proxy::Proxy;
    HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* result) override {
        return Call(&IFdtActiveX::OpenActiveXControlRequest, systemTag, functionCall, result);
    }
    HRESULT CloseActiveXControlRequest(BSTR invokeId, VARIANT_BOOL* result) override {
        return Call(&IFdtActiveX::CloseActiveXControlRequest, invokeId, result);
    }
};
const ProxyRegistration<FdtActiveXProxy> fdtActiveXProxy;

class FdtTopologyProxy final : public Proxy<IFdtTopology> {
    using Proxy::Proxy;
    HRESULT GetChildNodes(BSTR systemTag, BSTR channelPath, BSTR* children) override {
        return Call(&IFdtTopology::GetChildNodes, systemTag, channelPath, children);
    }
    HRESULT GetDtmForSystemTag(BSTR systemTag, IUnknown** dtm) override {
        return Call(&IFdtTopology::GetDtmForSystemTag, systemTag, dtm);
    }
    HRESULT ReleaseDtmForSystemTag(BSTR systemTag, VARIANT_BOOL* result) override {
        return Call(&IFdtTopology::ReleaseDtmForSystemTag, systemTag, result);
    }
};
const ProxyRegistration<FdtTopologyProxy> fdtTopologyProxy;

class FdtDialogProxy final : public Proxy<IFdtDialog> {
    using Proxy::Proxy;
    HRESULT UserDialog(BSTR systemTag, BSTR message, BSTR* answer) override {
        return Call(&IFdtDialog::UserDialog, systemTag, message, answer);
    }
};
const ProxyRegistration<FdtDialogProxy> fdtDialogProxy;

class FdtCommunicationProxy final : public Proxy<IFdtCommunication> {
    using Proxy::Proxy;
    HRESULT Abort(BSTR request) override { return Call(&IFdtCommunication::Abort, request); }
    HRESULT ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::ConnectRequest, sink, invokeId, protocolId, request, result);
    }
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::DisconnectRequest, invokeId, request, result);
    }
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::TransactionRequest, invokeId, request, result);
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override {
        return Call(&IFdtCommunication::GetSupportedProtocols, protocols);
    }
    HRESULT SequenceBegin(BSTR request, VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::SequenceBegin, request, result);
    }
    HRESULT SequenceStart(BSTR request, VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::SequenceStart, request, result);
    }
    HRESULT SequenceEnd(BSTR request, VARIANT_BOOL* result) override {
        return Call(&IFdtCommunication::SequenceEnd, request, result);
    }
};
const ProxyRegistration<FdtCommunicationProxy> fdtCommunicationProxy;

class FdtCommunicationEventsProxy final : public Proxy<IFdtCommunicationEvents> {
    using Proxy::Proxy;
    HRESULT OnAbort(BSTR communicationReference) override {
        return Call(&IFdtCommunicationEvents::OnAbort, communicationReference);
    }
    HRESULT OnConnectResponse(BSTR invokeId, BSTR response) override {
        return Call(&IFdtCommunicationEvents::OnConnectResponse, invokeId, response);
    }
    HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) override {
        return Call(&IFdtCommunicationEvents::OnDisconnectResponse, invokeId, response);
    }
    HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) override {
        return Call(&IFdtCommunicationEvents::OnTransactionResponse, invokeId, response);
    }
};
const ProxyRegistration<FdtCommunicationEventsProxy> fdtCommunicationEventsProxy;

class FdtCommunicationEvents2Proxy final : public Proxy<IFdtCommunicationEvents2> {
    using Proxy::Proxy;
    HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) override {
        return Call(&IFdtCommunicationEvents2::OnConnectResponse2, invokeId, parentInformation, response);
    }
};
const ProxyRegistration<FdtCommunicationEvents2Proxy> fdtCommunicationEvents2Proxy;

} // namespace
