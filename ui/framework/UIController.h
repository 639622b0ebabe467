// The controller of a user interface.
#pragma once

#include "ui/framework/IUIController.h"

#include <map>
#include <vector>

class CKeyboardNavigator;
class ILayoutParser;
class IUIEditModel;
struct IUnknown;

/// The control frame owns one and wires its parts into it. The controller owns the views and nothing else;
/// what needs a part that is not set does nothing.
///
/// An event or a notification can show a question, during which the frame application may close the control.
/// The controller keeps its owner, and so itself, alive until the caller is done.
class CUIController final : public IUIController {
public:
    CUIController();
    CUIController(const CUIController&) = delete;
    CUIController& operator=(const CUIController&) = delete;
    ~CUIController() override;

    /// The control that the controller is a part of.
    void SetOwner(IUnknown* owner) { m_owner = owner; }
    void SetKeyboardNavigator(CKeyboardNavigator* navigator) { m_keyboardNavigator = navigator; }
    void SetLayoutParser(ILayoutParser* parser) { m_layoutParser = parser; }
    /// A splitter window, child of the control's window. The active view goes into its right pane.
    void SetSplitter(HWND splitter) { m_splitter = splitter; }
    void SetActionArea(IActionArea* area) { m_actionArea = area; }
    void SetIdentificationArea(IIdentificationArea* area) { m_identificationArea = area; }
    void SetStatusArea(IStatusArea* area) { m_statusArea = area; }
    void SetToolbarArea(IToolbarArea* area) { m_toolbarArea = area; }
    void SetNavigationArea(INavigationArea* area) { m_navigationArea = area; }
    /// Null detaches it.
    void SetEditModel(IUIEditModel* editModel) { m_editModel = editModel; }

    /// -1, the middle, until it is set.
    int32_t GetNavigationWidth() const { return m_navigationWidth; }
    /// 0 until it is set.
    double GetNavigationWidthRatio() const { return m_navigationWidthRatio; }

    /// Passes a notification of the DTM on to the areas, the edit model and the views. A view that fails is
    /// logged and does not keep it from the others; any other failure ends the delivery and is thrown.
    void OnNotify(int32_t kind, std::u16string_view text);
    /// For WM_DESTROY of the control: destroys the views, and forgets the edit model, the splitter and all
    /// areas but the navigation area. Throws nothing.
    void Shutdown();
    /// Null when the window is not that of a registered view.
    IApplicationView* FindViewByWindow(HWND window) const;

    bool FireEvent(CUIEventBase& event) override;
    bool IsInEvent() const override { return m_inEvent; }
    void HelpRequested(int32_t viewId, uint32_t helpContextId) override;
    void ViewStateChanged(int32_t viewId) override;

    bool RegisterView(int32_t viewId, std::unique_ptr<IApplicationView>&& view) override;
    IApplicationView* FindView(int32_t viewId) const override;
    void RemoveView(int32_t viewId) override;
    void RemoveAllViews() override;
    void DestroyView(std::unique_ptr<IApplicationView> view) override;
    HWND GetViewParentWindow() const override { return m_splitter; }
    void ActivateView(int32_t viewId) override;
    int32_t GetActiveViewId() const override { return m_activeViewId; }
    void SetViewData(int32_t viewId, std::u16string_view viewData) override { UpdateView(viewId, viewData); }
    void UpdateView(int32_t viewId, std::u16string_view viewData) override;
    void RefreshViews() override;
    void ParseLayout(std::u16string_view layoutDescription) override;
    void SetNotifyAllViews(bool all) override { m_notifyAllViews = all; }

    IIdentificationArea* GetIdentificationArea() const override { return m_identificationArea; }
    IActionArea* GetActionArea() const override { return m_actionArea; }
    IStatusArea* GetStatusArea() const override { return m_statusArea; }
    IToolbarArea* GetToolbarArea() const override { return m_toolbarArea; }
    INavigationArea* GetNavigationArea() const override { return m_navigationArea; }
    void HideActionArea(bool hide) override;
    void HideToolbar(bool hide) override;
    void HideNavigation(bool hide) override;
    bool IsNavigationHidden() const override;
    void SetNavigationWidth(int32_t pixels) override { m_navigationWidth = pixels; }
    void SetNavigationWidthRatio(double ratio) override { m_navigationWidthRatio = ratio; }

    bool IsEditAllowed() const override { return m_editAllowed; }
    void SetEditAllowed(bool allowed) override { m_editAllowed = allowed; }
    bool IsEditable() const override;
    bool IsPrivateDialogEnabled() const override { return m_privateDialogEnabled; }
    void SetPrivateDialogEnabled(bool enabled) override { m_privateDialogEnabled = enabled; }
    std::u16string GetUserLevel() const override { return m_userLevel; }
    void SetUserLevel(std::u16string_view userLevel) override;

    std::u16string GetControlProgId() const override { return m_controlProgId; }
    void SetControlProgId(std::u16string_view progId) override { m_controlProgId = progId; }
    ITextResource* GetTextProvider() const override { return m_textProvider; }
    void SetTextProvider(ITextResource* textProvider) override { m_textProvider = textProvider; }

private:
    class Dispatch;

    /// A copy to walk over while calling views, which may register and remove others.
    std::vector<int32_t> ViewIds() const;
    void ReadDtmInfo(std::u16string_view dtmInfo);
    void RequestLayout() const;

    IUnknown* m_owner = nullptr;
    CKeyboardNavigator* m_keyboardNavigator = nullptr;
    ILayoutParser* m_layoutParser = nullptr;
    HWND m_splitter = nullptr;
    IActionArea* m_actionArea = nullptr;
    IIdentificationArea* m_identificationArea = nullptr;
    IStatusArea* m_statusArea = nullptr;
    IToolbarArea* m_toolbarArea = nullptr;
    INavigationArea* m_navigationArea = nullptr;
    IUIEditModel* m_editModel = nullptr;
    ITextResource* m_textProvider = nullptr;

    int32_t m_navigationWidth = -1;
    double m_navigationWidthRatio = 0.0;
    bool m_editAllowed = false;
    bool m_privateDialogEnabled = false;
    std::u16string m_userLevel;
    std::u16string m_controlProgId;
    bool m_notifyAllViews = false;
    bool m_inEvent = false;

    int32_t m_activeViewId = NO_VIEW;
    /// How many events, notifications and activations are running.
    int m_dispatchDepth = 0;
    std::map<int32_t, std::unique_ptr<IApplicationView>> m_views;
    /// Views whose windows were destroyed during a dispatch. They are deleted when the next notification
    /// arrives outside of one, or with the controller.
    std::vector<std::unique_ptr<IApplicationView>> m_retiredViews;
};
