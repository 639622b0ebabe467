// The base of the generic view and of every device page.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "platform/windows/controls/ToolTip.h"
#include "ui/framework/controls/IFdtControl.h"
#include "ui/framework/views/IApplicationView.h"
#include "ui/framework/views/IApplicationViewLayout.h"

#include <map>

/// The empty dialog of the views that create all their windows themselves.
constexpr DialogTemplate EmptyViewDialog{.id = 106, .size = {474, 320}};

/// A scrolling child dialog that owns its controls, its layout manager and its tooltips. The controls are
/// laid out in the order in which they were added; everything else goes through them by ascending id.
///
/// It does not reflect notifications. A view with controls ends its own message map with
/// ReflectNotifications, as CGenericApplicationView does.
class CApplicationViewBase : public CWindowHandler, public IApplicationView, public IApplicationViewLayout {
public:
    explicit CApplicationViewBase(const DialogTemplate& dialog)
        : m_dialog(dialog) {}
    ~CApplicationViewBase() override;

    /// Creates the window from the template; OnInitDialog runs inside the call.
    HWND Create(HWND parent, LPARAM initParam = 0) { return CreateDialog(parent, m_dialog, initParam); }
    /// Before the controls are added, whose events carry it.
    void SetViewId(int32_t viewId) { m_viewId = viewId; }
    IUIController* GetUIController() const { return m_controller; }

    /// Takes the control unless it is null or its id is taken; then the caller still has it.
    bool AddControl(std::unique_ptr<IFdtControl>&& control);
    void DestroyControls();
    // Null when there is none.
    IFdtControl* FindControlByTag(std::u16string_view tag) const;
    IFdtControl* FindControlById(int32_t controlId) const;

    int32_t GetViewId() const override { return m_viewId; }
    HWND GetHwnd() const override { return Handle(); }
    bool IsActive() const override { return m_active; }
    void Activate() override;
    void Deactivate() override { StopToolTips(); }
    /// A control that fails is logged and does not keep the others from their data.
    void UpdateFromXml(std::u16string_view viewData) override;
    void SetUIController(IUIController* controller) override { m_controller = controller; }
    void SetToolTip(HWND window, std::u16string_view text) override { m_toolTip.SetToolTip(window, text); }
    void RemoveToolTip(HWND window) override { m_toolTip.SetToolTip(window, {}); }
    void UpdateViewState() override;
    ViewState GetViewState() const override { return m_state; }
    void OnNotify(int32_t /*kind*/, std::u16string_view /*text*/) override {}
    std::u16string GetListOfControls() const override;
    void RefreshEnabled() override;

    ILayoutManager* GetLayoutManager() const override { return m_layoutManager.get(); }
    void SetLayoutManager(std::unique_ptr<ILayoutManager> layoutManager) override;
    void SetContentSize(SIZE size) override;

protected:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    /// All items of the template exist. A page calls this one first and then binds its controls.
    virtual void OnInitDialog();

private:
    void StopToolTips();

    DialogTemplate m_dialog;
    IUIController* m_controller = nullptr;
    int32_t m_viewId = 0;
    std::unique_ptr<ILayoutManager> m_layoutManager;
    /// By control id.
    std::map<int32_t, std::unique_ptr<IFdtControl>> m_controls;
    CToolTipCtrl m_toolTip;
    bool m_active = false;
    ViewState m_state = ViewState::Normal;
};
