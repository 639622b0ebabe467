// A controller that writes down what controls, views and areas ask of it.
#pragma once

#include "tests/support/ui/EventRecorder.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/texts/TextProvider.h"
#include "ui/framework/views/IApplicationView.h"

#include <map>

/// Needs no window and shows no view. It keeps the views that are registered, and deletes them without
/// destroying their windows first. The user may edit, and the texts are the built-in ones.
class RecordingUIController : public IUIController, public EventRecorder {
public:
    bool editable = true;
    HWND viewParent = nullptr;
    IActionArea* actionArea = nullptr;
    INavigationArea* navigationArea = nullptr;

    /// All but events since the last call: "activate 3", "state 3", "help 3 77", "hide navigation", "show
    /// toolbar", "hide actions", "refresh", "layout <text>", "data 3 <text>", "level observer".
    std::vector<std::string> TakeCalls() { return std::exchange(m_calls, {}); }

    bool FireEvent(CUIEventBase& event) override { return Record(event); }
    bool IsInEvent() const override { return false; }
    void HelpRequested(int32_t viewId, uint32_t helpContextId) override {
        m_calls.push_back("help " + std::to_string(viewId) + ' ' + std::to_string(helpContextId));
    }
    void ViewStateChanged(int32_t viewId) override { m_calls.push_back("state " + std::to_string(viewId)); }

    bool RegisterView(int32_t viewId, std::unique_ptr<IApplicationView>&& view) override {
        return m_views.try_emplace(viewId, std::move(view)).second;
    }
    IApplicationView* FindView(int32_t viewId) const override {
        return m_views.contains(viewId) ? m_views.at(viewId).get() : nullptr;
    }
    void RemoveView(int32_t viewId) override { m_views.erase(viewId); }
    void RemoveAllViews() override { m_views.clear(); }
    void DestroyView(std::unique_ptr<IApplicationView> /*view*/) override {}
    HWND GetViewParentWindow() const override { return viewParent; }
    void ActivateView(int32_t viewId) override {
        m_calls.push_back("activate " + std::to_string(viewId));
        m_activeViewId = viewId;
    }
    int32_t GetActiveViewId() const override { return m_activeViewId; }
    void SetViewData(int32_t viewId, std::u16string_view viewData) override { UpdateView(viewId, viewData); }
    void UpdateView(int32_t viewId, std::u16string_view viewData) override {
        m_calls.push_back("data " + std::to_string(viewId) + ' ' + ToUtf8(viewData));
    }
    void RefreshViews() override { m_calls.emplace_back("refresh"); }
    void ParseLayout(std::u16string_view layout) override { m_calls.push_back("layout " + ToUtf8(layout)); }
    void SetNotifyAllViews(bool /*all*/) override {}

    IIdentificationArea* GetIdentificationArea() const override { return nullptr; }
    IActionArea* GetActionArea() const override { return actionArea; }
    IStatusArea* GetStatusArea() const override { return nullptr; }
    IToolbarArea* GetToolbarArea() const override { return nullptr; }
    INavigationArea* GetNavigationArea() const override { return navigationArea; }
    void HideActionArea(bool hide) override { m_calls.emplace_back(hide ? "hide actions" : "show actions"); }
    void HideToolbar(bool hide) override { m_calls.emplace_back(hide ? "hide toolbar" : "show toolbar"); }
    void HideNavigation(bool hide) override {
        m_calls.emplace_back(hide ? "hide navigation" : "show navigation");
        m_navigationHidden = hide;
    }
    bool IsNavigationHidden() const override { return m_navigationHidden; }
    void SetNavigationWidth(int32_t /*pixels*/) override {}
    void SetNavigationWidthRatio(double /*ratio*/) override {}

    bool IsEditAllowed() const override { return m_editAllowed; }
    void SetEditAllowed(bool allowed) override { m_editAllowed = allowed; }
    bool IsEditable() const override { return editable; }
    bool IsPrivateDialogEnabled() const override { return m_privateDialogEnabled; }
    void SetPrivateDialogEnabled(bool enabled) override { m_privateDialogEnabled = enabled; }
    std::u16string GetUserLevel() const override { return m_userLevel; }
    void SetUserLevel(std::u16string_view userLevel) override {
        m_calls.push_back("level " + ToUtf8(userLevel));
        m_userLevel = userLevel;
    }

    std::u16string GetControlProgId() const override { return m_progId; }
    void SetControlProgId(std::u16string_view progId) override { m_progId = progId; }
    ITextResource* GetTextProvider() const override { return m_textProvider; }
    void SetTextProvider(ITextResource* textProvider) override { m_textProvider = textProvider; }

private:
    std::vector<std::string> m_calls;
    int32_t m_activeViewId = NO_VIEW;
    bool m_navigationHidden = false;
    bool m_editAllowed = true;
    bool m_privateDialogEnabled = true;
    std::u16string m_userLevel;
    std::u16string m_progId;
    CTextProvider m_builtInTexts;
    ITextResource* m_textProvider = &m_builtInTexts;
    std::map<int32_t, std::unique_ptr<IApplicationView>> m_views;
};
