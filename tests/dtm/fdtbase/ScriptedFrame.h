// A frame that writes down every call and can refuse, fail or offer less, as the real one never does.
#pragma once

#include "platform/com/Object.h"
#include "platform/fdt/IDtmAuditTrailEvents.h"
#include "platform/fdt/IDtmEvents.h"
#include "platform/fdt/IDtmEvents2.h"
#include "platform/fdt/IDtmScanResultEvents.h"
#include "platform/fdt/IExplorerContainer.h"
#include "platform/fdt/IFdtActiveX.h"
#include "platform/fdt/IFdtContainer.h"
#include "platform/fdt/IFdtDialog.h"
#include "platform/fdt/IFdtTopology.h"
#include "platform/threads/Messages.h"
#include "tests/support/Recorder.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

/// An entry is the method's name and its arguments, with blanks between them.
class ScriptedFrame final : public ComObject<IFdtContainer, IDtmEvents, IDtmEvents2, IDtmAuditTrailEvents,
                                             IFdtActiveX, IFdtDialog, IFdtTopology, IExplorerContainer>,
                            public Recorder {
public:
    std::u16string schemaPath = u"platform\\fdt\\schemas";
    std::set<GUID> notOffered;
    HRESULT result = S_OK;
    /// The names of the requests that are answered with false.
    std::set<std::string> refused;
    /// What the frame does inside the call of that name.
    std::map<std::string, std::function<void()>> during;
    ComPtr<IUnknown> child;

    HRESULT GetXMLSchemaPath(BSTR* path) override { return *path = SysAllocString(schemaPath), S_OK; }
    HRESULT SaveRequest(BSTR, VARIANT_BOOL* r) override { return Decide(r, __func__); }
    HRESULT LockDataSet(BSTR, VARIANT_BOOL* r) override { return Decide(r, __func__); }
    HRESULT UnlockDataSet(BSTR, VARIANT_BOOL* r) override { return Decide(r, __func__); }

    HRESULT OnParameterChanged(BSTR tag, BSTR text) override { return Hear(__func__, tag, text); }
    HRESULT OnFunctionChanged(BSTR tag) override { return Hear(__func__, tag); }
    HRESULT OnInvokedFunctionFinished(BSTR id, VARIANT_BOOL ok) override { return Hear(__func__, id, ok); }
    HRESULT OnApplicationClosed(BSTR id) override { return Hear(__func__, id); }
    HRESULT OnPreparedToRelease(BSTR tag) override { return Hear(__func__, tag); }
    HRESULT OnScanResponse(BSTR id, BSTR text) override { return Hear(__func__, id, text); }
    HRESULT OnErrorMessage(BSTR tag, BSTR text) override { return Hear(__func__, tag, text); }
    HRESULT OnOnlineStateChanged(BSTR tag, VARIANT_BOOL online) override {
        return Hear(__func__, tag, online);
    }
    HRESULT OnPreparedToReleaseCommunication(BSTR tag) override { return Hear(__func__, tag); }
    HRESULT OnProgress(BSTR tag, BSTR title, int32_t percent, VARIANT_BOOL show) override {
        return Hear(__func__, tag, title, percent, show);
    }
    HRESULT OnUploadFinished(BSTR id, VARIANT_BOOL ok) override { return Hear(__func__, id, ok); }
    HRESULT OnDownloadFinished(BSTR id, VARIANT_BOOL ok) override { return Hear(__func__, id, ok); }
    HRESULT OnPrint(BSTR tag, BSTR) override { return Hear(__func__, tag); }
    HRESULT OnDtmStateTransition(BSTR, BSTR text) override { return Hear(__func__, text); }

    HRESULT OnStartTransaction(BSTR tag, VARIANT_BOOL* r) override { return Decide(r, __func__, tag); }
    HRESULT OnAuditTrailEvent(BSTR tag, BSTR) override { return Hear(__func__, tag); }
    HRESULT OnEndTransaction(BSTR tag, VARIANT_BOOL* r) override { return Decide(r, __func__, tag); }

    HRESULT OpenActiveXControlRequest(BSTR tag, BSTR call, VARIANT_BOOL* r) override {
        return Decide(r, __func__, tag, call);
    }
    HRESULT CloseActiveXControlRequest(BSTR id, VARIANT_BOOL* r) override { return Decide(r, __func__, id); }
    HRESULT UserDialog(BSTR tag, BSTR text, BSTR* answer) override {
        *answer = SysAllocString(u"answer");
        return Hear(__func__, tag, text);
    }

    HRESULT GetChildNodes(BSTR tag, BSTR path, BSTR* children) override {
        *children = SysAllocString(
            u"<FDT xmlns='x-schema:DTMSystemTagListSchema.xml'><DtmSystemTagList>"
            u"<DtmSystemTag systemTag='b'/><DtmSystemTag systemTag='a'/></DtmSystemTagList></FDT>");
        return Hear(__func__, tag, path);
    }
    HRESULT GetDtmForSystemTag(BSTR tag, IUnknown** dtm) override {
        *dtm = ComPtr(child).Detach();
        Hear(__func__, tag);
        return child ? S_OK : E_FAIL;
    }
    HRESULT ReleaseDtmForSystemTag(BSTR tag, VARIANT_BOOL* r) override { return Decide(r, __func__, tag); }

    HRESULT OnExplorerEventA(BSTR first, BSTR second) override { return Hear(__func__, first, second); }
    HRESULT OnExplorerEventB(BSTR first, BSTR second) override { return Hear(__func__, first, second); }
    HRESULT OnExplorerEventC(BSTR first, BSTR second) override { return Hear(__func__, first, second); }

private:
    /// An object of its own, because its method has the name of one of IDtmEvents.
    struct ScanResults final : ComObject<IDtmScanResultEvents> {
        explicit ScanResults(ScriptedFrame& owner)
            : frame(owner) {}
        HRESULT OnScanResponse(BSTR id, BSTR text) override { return frame.Hear("ScanResult", id, text); }
        ScriptedFrame& frame;
    };

    void* FindInterface(const GUID& id) override {
        if (notOffered.contains(id))
            return nullptr;
        if (id != IDtmScanResultEvents::iid)
            return ComObject::FindInterface(id);
        if (!m_scanResults)
            m_scanResults = ComPtr<IUnknown>::Attach(
                (m_scanEvents = new ScanResults(*this))->Aggregate(*static_cast<IFdtContainer*>(this)));
        return static_cast<IDtmScanResultEvents*>(m_scanEvents);
    }

    static std::string Shown(BSTR text) { return ToUtf8(TextOf(text)); }
    static std::string Shown(int number) { return std::to_string(number); }

    HRESULT Hear(const std::string& name, auto... arguments) {
        EXPECT_EQ(GetCurrentThreadId(), m_thread) << name;
        Tell((name + ... + (' ' + Shown(arguments))));
        if (during.contains(name))
            during[name]();
        return result;
    }
    HRESULT Decide(VARIANT_BOOL* accepted, const std::string& name, auto... arguments) {
        *accepted = refused.contains(name) ? VARIANT_FALSE : VARIANT_TRUE;
        return Hear(name, arguments...);
    }

    const DWORD m_thread = GetCurrentThreadId();
    ComPtr<IUnknown> m_scanResults;
    ScanResults* m_scanEvents = nullptr;
};
