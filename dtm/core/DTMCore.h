// The one class that a frame creates.
#pragma once

#include "dtm/core/DTMCoreImpl.h"
#include "dtm/core/IDTMCore.h"
#include "platform/com/Object.h"
#include "platform/com/PersistStreamInit.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "platform/fdt/IDtm.h"
#include "platform/fdt/IDtm2.h"
#include "platform/fdt/IDtmActiveXInformation.h"
#include "platform/fdt/IDtmChannel.h"
#include "platform/fdt/IDtmDocumentation.h"
#include "platform/fdt/IDtmInformation.h"
#include "platform/fdt/IDtmInformation2.h"
#include "platform/fdt/IDtmOnlineDiagnosis.h"
#include "platform/fdt/IDtmOnlineParameter.h"
#include "platform/fdt/IDtmParameter.h"
#include "platform/fdt/IFdtCommunicationEvents.h"
#include "platform/fdt/IFdtEvents.h"
#include "platform/fdt/IMethodInteraction.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/fdt/IUserInteraction.h"

/// Lives on the frame's thread and forwards every call to the core, which checks the arguments and lets no
/// exception out. It can be aggregated.
class CDTMCore final
    : public ComObject<IDTMCore, IDtm, IDtmActiveXInformation, IDTMBaseServices, IDtmInformation,
                       IDtmParameter, IFdtEvents, IDtmChannel, IFdtCommunicationEvents, IDtmDocumentation,
                       IDtm2, IDtmInformation2, IDtmOnlineParameter, IDtmOnlineDiagnosis, IPersistStreamInit,
                       IUserInteraction, IParameterAccess, IMethodInteraction> {
public:
    /// Starts the core from the files beside the module.
    HRESULT FinalConstruct() override;

    CDTMCoreImpl& Core() { return m_core; }

    // IDtm
    HRESULT Environment(BSTR systemTag, IFdtContainer* container, VARIANT_BOOL* result) override {
        return m_core._Environment(systemTag, container, result);
    }
    HRESULT InitNew(BSTR deviceType, VARIANT_BOOL* result) override {
        return m_core._InitNew(deviceType, result);
    }
    HRESULT Config(BSTR userInfo, VARIANT_BOOL* result) override { return m_core._Config(userInfo, result); }
    HRESULT SetCommunication(IFdtCommunication* communication, VARIANT_BOOL* result) override {
        return m_core._SetCommunication(communication, result);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* result) override { return m_core._PrepareToRelease(result); }
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* result) override {
        return m_core._PrepareToReleaseCommunication(result);
    }
    HRESULT ReleaseCommunication(VARIANT_BOOL* result) override {
        return m_core._ReleaseCommunication(result);
    }
    HRESULT PrepareToDelete(VARIANT_BOOL* result) override { return m_core._PrepareToDelete(result); }
    HRESULT SetLanguage(int32_t languageId, VARIANT_BOOL* result) override {
        return m_core._SetLanguage(languageId, result);
    }
    HRESULT GetFunctions(BSTR operationPhase, BSTR* functions) override {
        return m_core._GetFunctions(operationPhase, functions);
    }
    HRESULT InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* result) override {
        return m_core._InvokeFunctionRequest(invokeId, functionCall, result);
    }
    HRESULT PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* result) override {
        return m_core._PrivateDialogEnabled(enabled, result);
    }

    // IDtmActiveXInformation
    HRESULT GetActiveXGuid(BSTR functionCall, BSTR* classId) override {
        return m_core._GetActiveXGuid(functionCall, classId);
    }
    HRESULT GetActiveXProgId(BSTR functionCall, BSTR* progId) override {
        return m_core._GetActiveXProgId(functionCall, progId);
    }

    // IDTMBaseServices
    HRESULT CloseRequest(BSTR invokeId) override { return m_core._CloseRequest(invokeId); }
    HRESULT GetText(BSTR key, BSTR* text) override { return m_core._GetText(key, text); }
    HRESULT LockDataSet(VARIANT_BOOL* locked) override { return m_core._LockDataSet(locked); }
    HRESULT UnlockDataSet(VARIANT_BOOL* unlocked) override { return m_core._UnlockDataSet(unlocked); }
    HRESULT GetVersionInfo(BSTR* version) override { return m_core._GetVersionInfo(version); }
    HRESULT GetDTMInfo(BSTR* info) override { return m_core._GetDTMInfo(info); }
    HRESULT GetItem(BSTR name, VARIANT* value) override { return m_core._GetItem(name, value); }
    HRESULT SetItem(BSTR name, VARIANT value, VARIANT_BOOL* result) override {
        return m_core._SetItem(name, value, result);
    }
    HRESULT RegisterActiveXControl(BSTR progId, BSTR invokeId, IDtmActiveXControl* control,
                                   VARIANT_BOOL lockDataSet, VARIANT_BOOL* result) override {
        return m_core._RegisterActiveXControl(progId, invokeId, control, lockDataSet, result);
    }
    HRESULT UnregisterActiveXControl(BSTR invokeId, VARIANT_BOOL unlockDataSet,
                                     VARIANT_BOOL* result) override {
        return m_core._UnregisterActiveXControl(invokeId, unlockDataSet, result);
    }

    // IDtmInformation
    HRESULT GetInformation(BSTR* information) override { return m_core._GetInformation(information); }

    // IDtmParameter
    HRESULT GetParameters(BSTR parameterPath, BSTR* document) override {
        return m_core._GetParameters(parameterPath, document);
    }
    HRESULT SetParameters(BSTR parameterPath, BSTR document, VARIANT_BOOL* result) override {
        return m_core._SetParameters(parameterPath, document, result);
    }

    // IFdtEvents
    HRESULT OnChildParameterChanged(BSTR systemTag) override {
        return m_core._OnChildParameterChanged(systemTag);
    }
    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override {
        return m_core._OnParameterChanged(systemTag, parameters);
    }
    HRESULT OnLockDataSet(BSTR systemTag, BSTR userName) override {
        return m_core._OnLockDataSet(systemTag, userName);
    }
    HRESULT OnUnlockDataSet(BSTR systemTag, BSTR userName, VARIANT_BOOL* result) override {
        return m_core._OnUnlockDataSet(systemTag, userName, result);
    }

    // IDtmChannel
    HRESULT GetChannels(IFdtChannelCollection** channels) override { return m_core._GetChannels(channels); }

    // IFdtCommunicationEvents: the channel answers to the communication provider's own sink, never here
    HRESULT OnAbort(BSTR) override { return S_OK; }
    HRESULT OnConnectResponse(BSTR, BSTR) override { return S_OK; }
    HRESULT OnDisconnectResponse(BSTR, BSTR) override { return S_OK; }
    HRESULT OnTransactionResponse(BSTR, BSTR) override { return S_OK; }

    // IDtmDocumentation
    HRESULT GetDocumentation(BSTR functionCall, BSTR* documentation) override {
        return m_core._GetDocumentation(functionCall, documentation);
    }

    // IDtm2
    HRESULT Environment2(BSTR systemTag, IFdtContainer* container, BSTR frameVersion,
                         VARIANT_BOOL* result) override {
        return m_core._Environment2(systemTag, container, frameVersion, result);
    }
    HRESULT SetSystemGuiLabel(BSTR label, VARIANT_BOOL* result) override {
        return m_core._SetSystemGuiLabel(label, result);
    }

    // IDtmInformation2
    HRESULT GetDeviceIdentificationInformation(BSTR deviceType, BSTR protocolId,
                                               BSTR* identification) override {
        return m_core._GetDeviceIdentificationInformation(deviceType, protocolId, identification);
    }

    // IDtmOnlineParameter
    HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* result) override {
        return m_core._CancelAction(invokeId, result);
    }
    HRESULT DownloadRequest(BSTR invokeId, BSTR, VARIANT_BOOL* result) override {
        return m_core._DownloadRequest(invokeId, result);
    }
    HRESULT UploadRequest(BSTR invokeId, BSTR, VARIANT_BOOL* result) override {
        return m_core._UploadRequest(invokeId, result);
    }

    // IDtmOnlineDiagnosis
    HRESULT Compare(BSTR* compareResult) override { return m_core._Compare(compareResult); }
    HRESULT GetDeviceStatus(BSTR* deviceStatus) override { return m_core._GetDeviceStatus(deviceStatus); }

    // IPersistStreamInit
    HRESULT GetClassID(CLSID* classId) override { return m_core._GetClassID(classId); }
    HRESULT IsDirty() override { return m_core._IsDirty(); }
    HRESULT Load(IStream* stream) override { return m_core._Load(stream); }
    HRESULT Save(IStream* stream, bool clearDirty) override { return m_core._Save(stream, clearDirty); }
    HRESULT GetSizeMax(uint64_t* bytes) override { return m_core._GetSizeMax(bytes); }
    HRESULT InitNew() override { return m_core._InitNew(); }

    // IUserInteraction
    HRESULT ShowMessage(int32_t messageType, BSTR title, BSTR text) override {
        return Services().ShowMessage(messageType, title, text);
    }
    HRESULT AskUser(int32_t messageType, BSTR title, BSTR text, int32_t buttons, int32_t defaultButton,
                    int32_t* answer) override {
        return Services().AskUser(messageType, title, text, buttons, defaultButton, answer);
    }

    // IParameterAccess
    HRESULT GetLayoutDescription(BSTR progId, int32_t viewMode, BSTR* layout) override {
        return Services().GetLayoutDescription(progId, viewMode, layout);
    }
    HRESULT GetViewDataEx(BSTR progId, int32_t viewMode, int32_t viewId, BSTR* viewData) override {
        return Services().GetViewDataEx(progId, viewMode, viewId, viewData);
    }
    HRESULT GetViewData(int32_t viewMode, BSTR request, BSTR* viewData) override {
        return Services().GetViewData(viewMode, request, viewData);
    }
    HRESULT GetParameterDescription(int32_t viewMode, int32_t parameterId, int32_t* kind,
                                    BSTR* description) override {
        return Services().GetParameterDescription(viewMode, parameterId, kind, description);
    }
    HRESULT SetEngineeringValue(int32_t viewMode, int32_t parameterId, BSTR value, BSTR* errorText) override {
        return Services().SetEngineeringValue(viewMode, parameterId, value, errorText);
    }
    HRESULT RequestParameterRead(int32_t viewMode, BSTR key, int32_t parameterId, int32_t, int32_t) override {
        return Services().RequestParameterRead(viewMode, key, parameterId);
    }
    HRESULT RequestParameterWrite(int32_t, BSTR, int32_t) override { return E_NOTIMPL; }
    HRESULT CancelParameterReads(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) override {
        return Services().CancelRequests(EditSessionAction::ReadParameter, key, all, done);
    }
    HRESULT CancelParameterWrites(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) override {
        return Services().CancelRequests(EditSessionAction::WriteParameter, key, all, done);
    }
    HRESULT ManageEditSession(int32_t viewMode, int32_t action, BSTR data, VARIANT_BOOL* accepted) override {
        return Services().ManageEditSession(viewMode, action, data, accepted);
    }
    HRESULT GetViewMode(BSTR functionCall, int32_t* viewMode) override {
        return Services().GetViewMode(functionCall, viewMode);
    }
    HRESULT GetLayoutDescriptionEx(BSTR progId, int32_t viewMode, int32_t viewId, BSTR* layout) override {
        return Services().GetLayoutDescriptionEx(progId, viewMode, viewId, layout);
    }

    // IMethodInteraction
    HRESULT ExecuteMethod(BSTR argument, BSTR methodName, VARIANT_BOOL* result) override {
        return Services().ExecuteMethod(argument, methodName, result);
    }
    HRESULT CancelMethod(BSTR, VARIANT_BOOL* result) override { return Services().CancelMethod(result); }
    HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL* result) override {
        return Services().SetMethodResponse(response, result);
    }

private:
    /// IDispatch is that of IDtm.
    void* FindInterface(const GUID& id) override;
    CUserInterfaceServices& Services() { return m_core.UserInterfaceServices(); }

    CDTMCoreImpl m_core;
};
