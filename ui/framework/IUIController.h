// The hub through which the views, areas and controls of one user interface and its edit model reach each
// other.
#pragma once

#include "platform/threads/Messages.h"

#include <memory>
#include <string>
#include <string_view>

class CUIEventBase;
class IActionArea;
class IApplicationView;
class IIdentificationArea;
class INavigationArea;
class IStatusArea;
class ITextResource;
class IToolbarArea;

/// The active view id before the first view is shown.
constexpr int32_t NO_VIEW = -1;

/// Only the thread of the frame application may call it, as everything else of a user interface. The pointers
/// that it gives are not owned, and null when there is no such part.
class IUIController {
public:
    virtual ~IUIController() = default;

    // Events

    /// Hands the event to the edit model and tells whether it was taken. Before this returns, the handler may
    /// have refreshed every view, the raising control included, and may have dispatched window messages.
    virtual bool FireEvent(CUIEventBase& event) = 0;
    /// True while FireEvent runs. The end of a nested event clears it.
    virtual bool IsInEvent() const = 0;
    virtual void HelpRequested(int32_t viewId, uint32_t helpContextId) = 0;
    /// Tells the navigation tree and then the edit model.
    virtual void ViewStateChanged(int32_t viewId) = 0;

    // Views

    /// Takes the view when the id is free. Otherwise it answers false and the caller still has the view.
    virtual bool RegisterView(int32_t viewId, std::unique_ptr<IApplicationView>&& view) = 0;
    virtual IApplicationView* FindView(int32_t viewId) const = 0;
    virtual void RemoveView(int32_t viewId) = 0;
    virtual void RemoveAllViews() = 0;
    /// Destroys the window of a view that is not registered, then the view. During an event or a notification
    /// the object, with its controls, is kept a while longer, because it may be the caller.
    virtual void DestroyView(std::unique_ptr<IApplicationView> view) = 0;
    /// The splitter.
    virtual HWND GetViewParentWindow() const = 0;

    /// Shows the view in place of the present one. For an unknown id the edit model gets a CViewRequestEvent;
    /// when it does not register the view, nothing changes.
    virtual void ActivateView(int32_t viewId) = 0;
    virtual int32_t GetActiveViewId() const = 0;

    /// Both hand the answer of IParameterAccess::GetViewData to the view, if it is registered.
    virtual void SetViewData(int32_t viewId, std::u16string_view viewData) = 0;
    virtual void UpdateView(int32_t viewId, std::u16string_view viewData) = 0;
    /// Every view enables or disables its controls anew.
    virtual void RefreshViews() = 0;
    /// Builds the navigation entries and the generic views of a `UILayoutDescription` document.
    virtual void ParseLayout(std::u16string_view layoutDescription) = 0;
    /// Whether the DTM's notifications go to every view; at first only the active one gets them.
    virtual void SetNotifyAllViews(bool all) = 0;

    // Areas

    virtual IIdentificationArea* GetIdentificationArea() const = 0;
    virtual IActionArea* GetActionArea() const = 0;
    virtual IStatusArea* GetStatusArea() const = 0;
    virtual IToolbarArea* GetToolbarArea() const = 0;
    virtual INavigationArea* GetNavigationArea() const = 0;

    /// The control is laid out anew once the caller has returned to the message loop.
    virtual void HideActionArea(bool hide) = 0;
    virtual void HideToolbar(bool hide) = 0;
    /// Does nothing while no edit model is attached.
    virtual void HideNavigation(bool hide) = 0;
    virtual bool IsNavigationHidden() const = 0;
    /// The frame applies the width once, after the edit model's set-up. A ratio, which is a fraction of the
    /// control's width, wins over pixels.
    virtual void SetNavigationWidth(int32_t pixels) = 0;
    virtual void SetNavigationWidthRatio(double ratio) = 0;

    // What the user may do

    /// Whether the control holds the lock of the data set.
    virtual bool IsEditAllowed() const = 0;
    virtual void SetEditAllowed(bool allowed) = 0;
    /// The edit model's verdict, which controls go by; true without an edit model.
    virtual bool IsEditable() const = 0;
    /// Whether the frame application lets the control open dialogs of its own.
    virtual bool IsPrivateDialogEnabled() const = 0;
    virtual void SetPrivateDialogEnabled(bool enabled) = 0;
    /// See UserLevel.h. A change refreshes the views.
    virtual std::u16string GetUserLevel() const = 0;
    virtual void SetUserLevel(std::u16string_view userLevel) = 0;

    // What the frame provides

    virtual std::u16string GetControlProgId() const = 0;
    virtual void SetControlProgId(std::u16string_view progId) = 0;
    virtual ITextResource* GetTextProvider() const = 0;
    virtual void SetTextProvider(ITextResource* textProvider) = 0;
};
