// The interfaces that cross threads, one line for each method. Proxy.h tells how it works.
#include "platform/com/Proxy.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IUpdateUI.h"

namespace {
class UpdateUIProxy final : public Proxy<IUpdateUI> {
    using Proxy::Proxy;
    HRESULT Notify(int32_t kind, VARIANT text) override { return Call(&IUpdateUI::Notify, kind, text); }
};
const ProxyRegistration<UpdateUIProxy> updateUI;

class DtmActiveXControlProxy final : public Proxy<IDtmActiveXControl> {
    using Proxy::Proxy;
    HRESULT Init(BSTR invokeId, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* result) override {
        return Call(&IDtmActiveXControl::Init, invokeId, functionCall, dtm, result);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* result) override {
        return Call(&IDtmActiveXControl::PrepareToRelease, result);
    }
};
const ProxyRegistration<DtmActiveXControlProxy> control;
} // namespace
