// A view that holds other views as the pages of a tab control.
#pragma once

#include "ui/framework/views/TabbedControl.h"

/// To the controller it is one view. Turning to a page is reported as the activation of that page's view id.
/// It has no tooltips and no state of its own.
class CTabbedApplicationViewBase : public CWindowHandler, public IApplicationView, public ITabChangedHandler {
public:
    HWND Create(HWND parent);
    /// After Create. The page's window is a child of this view's. The view takes the page unless it answers
    /// false.
    bool AddPage(std::u16string_view label, std::unique_ptr<IApplicationView>&& page) {
        return m_tabs.AddPage(label, std::move(page));
    }
    void SetViewId(int32_t viewId) { m_viewId = viewId; }

    int32_t GetViewId() const override { return m_viewId; }
    HWND GetHwnd() const override { return Handle(); }
    bool IsActive() const override { return m_active; }
    void Activate() override;
    void Deactivate() override;
    void SetUIController(IUIController* controller) override { m_controller = controller; }
    void SetToolTip(HWND /*window*/, std::u16string_view /*text*/) override {}
    void RemoveToolTip(HWND /*window*/) override {}
    void UpdateViewState() override {}
    ViewState GetViewState() const override { return ViewState::Normal; }
    /// Reaches every page.
    void RefreshEnabled() override;

    // These reach the current page only.
    void UpdateFromXml(std::u16string_view viewData) override;
    void OnNotify(int32_t kind, std::u16string_view text) override;
    std::u16string GetListOfControls() const override;

    void OnTabChanged(IApplicationView* newPage, IApplicationView* oldPage) override;

protected:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

private:
    IUIController* m_controller = nullptr;
    bool m_active = false;
    int32_t m_viewId = 0;
    CTabbedControl m_tabs{*this};
};
