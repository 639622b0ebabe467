// A control in a window of a test desktop, driven through COM as a frame application drives it.
#pragma once

#include "platform/windows/hosting/ControlHost.h"
#include "tests/support/windows/User.h"
#include "ui/framework/activex/ActiveXControl.h"

#include <optional>

struct ISampleControl : IDispatch {
    static constexpr GUID iid = MakeGuid("5B1E6F0A-7C54-4D3B-9A61-0E2F8C7D4A10");

protected:
    ~ISampleControl() = default;
};

template <class EditModel>
class SampleControl final : public CActiveXControl<ISampleControl, EditModel> {
public:
    SampleControl()
        : CActiveXControl<ISampleControl, EditModel>(MakeGuid("5B1E6F0A-7C54-4D3B-9A61-0E2F8C7D4A11"),
                                                     u"Sample.Control", {467, 321}) {}

    using CActiveXControl<ISampleControl, EditModel>::GetEditModel;
    using CFdtActiveXImpl::DeferUpdatesInEvents;
};

constexpr std::u16string_view SampleFunctionCall = u"<FDT xmlns='x-schema:DTMFunctionCallSchema.xml'/>";

/// The object exists from the start; Show gives it its window.
template <class EditModel>
struct HostedControl {
    ComPtr<SampleControl<EditModel>> object = MakeObject<SampleControl<EditModel>>();
    std::optional<CControlHost> host;

    EditModel& Model() const { return object->GetEditModel(); }
    /// After Init.
    IUIController& Controller() const { return *Model().GetUIController(); }
    HWND Window() const { return host->ControlWindow(); }
    /// The first area of this kind.
    HWND Area(WindowClass kind) const { return User::Children(Window(), kind).at(0); }

    void Show(HWND parent, const RECT& position) {
        host.emplace(CreateWindowEx(parent, {.exStyle = WS_EX_CONTROLPARENT, .rect = position}),
                     object.template As<IUnknown>());
    }
    void Move(const RECT& position) const { MoveWindow(GetParent(Window()), position); }
    /// Throws the COM error of a call that fails.
    bool Init(IDtm* dtm, std::u16string_view invokeId = u"7",
              std::u16string_view functionCall = SampleFunctionCall) const {
        VARIANT_BOOL result = VARIANT_TRUE;
        CheckError(object->Init(Bstr(invokeId).Get(), Bstr(functionCall).Get(), dtm, &result));
        User::Settle();
        return result == VARIANT_TRUE;
    }
    HRESULT Notify(int32_t kind, std::u16string_view text = {}) const {
        return object->Notify(kind, Variant(text).Get());
    }
    bool PrepareToRelease() const {
        VARIANT_BOOL result = VARIANT_FALSE;
        CheckError(object->PrepareToRelease(&result));
        return result == VARIANT_TRUE;
    }
    /// Lets go of everything, unless the control refuses.
    bool Close() {
        if (!PrepareToRelease())
            return false;
        host.reset();
        object = {};
        return true;
    }
};
