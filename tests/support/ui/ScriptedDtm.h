// A DTM as the framework of the user interfaces sees it, which answers what a test has put in.
#pragma once

#include "platform/com/Object.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "platform/fdt/IMethodInteraction.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/text/Utf.h"

#include <functional>
#include <map>
#include <vector>

/// Serves the registration of controls, its information, texts, parameter descriptions, writes and methods;
/// everything else answers E_NOTIMPL.
class ScriptedDtm : public ComObject<IDTMBaseServices, IParameterAccess, IMethodInteraction, IDtm> {
public:
    std::map<std::u16string, std::u16string> texts;
    std::u16string info;
    VARIANT_BOOL lockGranted = VARIANT_TRUE;
    /// For every parameter.
    int32_t descriptionKind = 0;
    std::u16string description;
    std::u16string writeError;
    VARIANT_BOOL methodAccepted = VARIANT_TRUE;
    std::function<void()> onMethodResponse;
    /// What the served calls return.
    HRESULT result = S_OK;

    /// "describe <view mode> <id>", "write <view mode> <id> <value>", "execute <control> <method>", "cancel",
    /// "respond <document>", "register <ProgID> <invoke id> lock", "unregister <invoke id> unlock".
    std::vector<std::string> TakeCalls() { return std::exchange(m_calls, {}); }
    ComPtr<IUnknown> Unknown() { return static_cast<IDTMBaseServices*>(this); }

    HRESULT RegisterActiveXControl(BSTR progId, BSTR invokeId, IDtmActiveXControl*, VARIANT_BOOL lock,
                                   VARIANT_BOOL* locked) override {
        *locked = lockGranted;
        return Record("register " + ToUtf8(TextOf(progId)) + ' ' + ToUtf8(TextOf(invokeId)) +
                      (lock ? " lock" : ""));
    }
    HRESULT UnregisterActiveXControl(BSTR invokeId, VARIANT_BOOL unlock, VARIANT_BOOL*) override {
        return Record("unregister " + ToUtf8(TextOf(invokeId)) + (unlock ? " unlock" : ""));
    }
    HRESULT GetDTMInfo(BSTR* text) override {
        *text = SysAllocString(info);
        return result;
    }
    HRESULT GetText(BSTR key, BSTR* text) override {
        const std::u16string name(TextOf(key));
        if (SUCCEEDED(result))
            *text = SysAllocString(texts.contains(name) ? texts[name] : u"##" + name);
        return result;
    }
    HRESULT GetParameterDescription(int32_t viewMode, int32_t id, int32_t* kind, BSTR* text) override {
        *kind = descriptionKind;
        *text = SysAllocString(description);
        return Record("describe " + std::to_string(viewMode) + ' ' + std::to_string(id));
    }
    HRESULT SetEngineeringValue(int32_t viewMode, int32_t id, BSTR value, BSTR* error) override {
        *error = SysAllocString(writeError);
        return Record("write " + std::to_string(viewMode) + ' ' + std::to_string(id) + ' ' +
                      ToUtf8(TextOf(value)));
    }
    HRESULT ExecuteMethod(BSTR control, BSTR method, VARIANT_BOOL* accepted) override {
        *accepted = methodAccepted;
        return Record("execute " + ToUtf8(TextOf(control)) + ' ' + ToUtf8(TextOf(method)));
    }
    HRESULT CancelMethod(BSTR, VARIANT_BOOL*) override { return Record("cancel"); }
    HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL*) override {
        if (onMethodResponse)
            onMethodResponse();
        return Record("respond " + ToUtf8(TextOf(response)));
    }

    HRESULT CloseRequest(BSTR) override { return E_NOTIMPL; }
    HRESULT LockDataSet(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT UnlockDataSet(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetVersionInfo(BSTR*) override { return E_NOTIMPL; }
    HRESULT GetItem(BSTR, VARIANT*) override { return E_NOTIMPL; }
    HRESULT SetItem(BSTR, VARIANT, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetLayoutDescription(BSTR, int32_t, BSTR*) override { return E_NOTIMPL; }
    HRESULT GetLayoutDescriptionEx(BSTR, int32_t, int32_t, BSTR*) override { return E_NOTIMPL; }
    HRESULT GetViewData(int32_t, BSTR, BSTR*) override { return E_NOTIMPL; }
    HRESULT GetViewDataEx(BSTR, int32_t, int32_t, BSTR*) override { return E_NOTIMPL; }
    HRESULT RequestParameterRead(int32_t, BSTR, int32_t, int32_t, int32_t) override { return E_NOTIMPL; }
    HRESULT RequestParameterWrite(int32_t, BSTR, int32_t) override { return E_NOTIMPL; }
    HRESULT CancelParameterReads(BSTR, VARIANT_BOOL, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT CancelParameterWrites(BSTR, VARIANT_BOOL, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT ManageEditSession(int32_t, int32_t, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetViewMode(BSTR, int32_t*) override { return E_NOTIMPL; }
    HRESULT Environment(BSTR, IFdtContainer*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT InitNew(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT Config(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SetCommunication(IFdtCommunication*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT ReleaseCommunication(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToDelete(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SetLanguage(int32_t, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetFunctions(BSTR, BSTR*) override { return E_NOTIMPL; }
    HRESULT InvokeFunctionRequest(BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrivateDialogEnabled(VARIANT_BOOL, VARIANT_BOOL*) override { return E_NOTIMPL; }

private:
    HRESULT Record(std::string call) {
        m_calls.push_back(std::move(call));
        return result;
    }

    std::vector<std::string> m_calls;
};
