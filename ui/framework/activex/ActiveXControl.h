// A complete user interface of the DTM, as the object that a module serves.
//
//     class CThing final : public CActiveXControl<IThing, CThingEditModel> {
//     public:
//         CThing() : CActiveXControl(CLSID_Thing, u"Library.Thing", {467, 321}) {}
//     };
#pragma once

#include "platform/fdt/IUpdateUI.h"
#include "platform/windows/hosting/CompositeControl.h"
#include "ui/framework/activex/ControlDispatch.h"
#include "ui/framework/activex/FdtActiveXImpl.h"

/// Joins the control frame, a composite control as its window, and an edit model, which it owns. The
/// interface is the control's own dual one and has no methods; IDispatch is answered by IUpdateUI.
template <class Interface, class EditModel>
class CActiveXControl : protected CFdtActiveXImpl,
                        public CCompositeControl<Interface, IUpdateUI, IDtmActiveXControl> {
    using Composite = CCompositeControl<Interface, IUpdateUI, IDtmActiveXControl>;

public:
    HRESULT Init(BSTR invokeId, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* result) override {
        return CFdtActiveXImpl::Init(invokeId, functionCall, dtm, result);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* result) override {
        return CFdtActiveXImpl::PrepareToRelease(result);
    }
    HRESULT Notify(int32_t kind, VARIANT text) override { return UpdateUI(kind, text); }

    HRESULT GetClassID(CLSID* classId) override {
        if (!classId)
            return E_POINTER;
        *classId = m_classId;
        return S_OK;
    }

    HRESULT GetIDsOfNames(std::u16string_view name, DISPID* member) override {
        return ControlDispatch::GetIDsOfNames(name, member);
    }
    HRESULT Invoke(DISPID member, std::span<const VARIANT> arguments, VARIANT* result) override {
        return ControlDispatch::Invoke(*this, member, arguments, result);
    }

protected:
    /// The size is in dialog units and gives the control's first extent.
    CActiveXControl(const CLSID& classId, std::u16string_view progId, SIZE size)
        : Composite({.id = 104, .size = size, .exStyle = WS_EX_CONTROLPARENT})
        , m_classId(classId) {
        SetControlProgId(progId);
        SetEditModel(&m_model);
    }
    /// A window that the container has not closed goes while the frame and the edit model still exist.
    ~CActiveXControl() override { DestroyWindow(this->Handle()); }

    EditModel& GetEditModel() { return m_model; }

    void* FindInterface(const GUID& id) override {
        return id == IDispatch::iid ? static_cast<IDispatch*>(static_cast<IUpdateUI*>(this))
                                    : Composite::FindInterface(id);
    }

private:
    ComPtr<IUnknown> GetControllingUnknown() override {
        return ComPtr<IUpdateUI>(this).template As<IUnknown>();
    }
    HWND GetHwnd() const override { return this->Handle(); }
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        return ProcessFrameMessage(message, wParam, lParam, result) ||
               Composite::ReflectNotifications(message, wParam, lParam, result);
    }

    CLSID m_classId;
    EditModel m_model;
};
