// The sample control that both modules register: a page with three buttons that colour it.
#pragma once

#include "platform/com/Module.h"
#include "platform/windows/controls/ReportView.h"
#include "platform/windows/hosting/CompositeControl.h"
#include "ui/pages/model/ControlRegistration.h"
#include "ui/pages/sample/HtmUI.h"
#include "ui/pages/sample/StockProperties.h"

/// Has only the stock properties, which are reached by name.
template <const HtmIds& Ids>
struct IHtm : IDispatch {
    static constexpr GUID iid = Ids.htm;

protected:
    ~IHtm() = default;
};

/// Nothing in the DTM creates it; it is there for containers that ask for it.
template <const HtmIds& Ids>
class CHtm final : public CCompositeControl<IHtm<Ids>> {
public:
    CHtm()
        : CCompositeControl<IHtm<Ids>>({.size = Size, .exStyle = WS_EX_CONTROLPARENT, .items = Items}) {}

    /// The row for the module's table of classes.
    static ComClass Class(std::u16string_view progId) {
        static const std::vector<RegistryValue> values = ControlRegistryValues(Ids.toolboxBitmap);
        return {.id = Ids.classId,
                .progId = progId,
                .description = u"Htm Class",
                .factory = ClassFactory<CHtm>::Create,
                .furtherValues = values};
    }

    HRESULT GetClassID(CLSID* classId) override {
        if (!classId)
            return E_POINTER;
        *classId = Ids.classId;
        return S_OK;
    }
    HRESULT GetIDsOfNames(std::u16string_view name, DISPID* member) override {
        return CStockProperties::GetIDsOfNames(name, member);
    }
    HRESULT Invoke(DISPID member, std::span<const VARIANT> arguments, VARIANT* result) override {
        return m_properties.Invoke(this->Handle(), member, arguments, result);
    }

private:
    static constexpr int PageItem = 1;
    static constexpr SIZE Size = {220, 120};
    static constexpr DialogItem Items[] = {
        Item::Hosted(PageItem, CreateReportView, {0, 0, Size.cx, Size.cy})};

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        if (message == WM_INITDIALOG)
            LoadPage();
        else if (message == WM_SIZE)
            MoveWindow(GetDlgItem(this->Handle(), PageItem), GetClientRect(this->Handle()));
        return CWindowHandler::ReflectNotifications(message, wParam, lParam, result);
    }

    /// Without a view it throws, and the control gets no window.
    void LoadPage() {
        const auto view = GetDlgControl<IReportView>(this->Handle(), PageItem);
        if (!view)
            throw _com_error(E_FAIL);
        const auto external = MakeObject<CHtmUI<Ids>>();
        const auto body = MakeObject<CBodyElement>(view);
        const auto button = [&](std::u16string caption, std::u16string_view color) {
            return ReportButton{std::move(caption),
                                [=] { external->OnClick(body.Get(), Variant(color).Get()); }};
        };
        view->SetButtons({button(u"Red", u"red"), button(u"Green", u"green"), button(u"Blue", u"blue")});
    }

    CStockProperties m_properties;
};
