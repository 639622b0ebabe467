// One screen of the view pane, as the controller, the edit model and the view's controls see it.
#pragma once

#include "platform/threads/Messages.h"
#include "ui/framework/views/ViewState.h"

#include <string>
#include <string_view>

class IUIController;

/// Once it is registered, the controller owns the view: it destroys the window first, then the object.
class IApplicationView {
public:
    virtual ~IApplicationView() = default;

    /// A device page answers 0, whatever id it is registered under.
    virtual int32_t GetViewId() const = 0;
    virtual HWND GetHwnd() const = 0;

    /// The active view is the one that is shown; only its tooltips work.
    virtual bool IsActive() const = 0;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;

    /// Gives each control the `ControlData` element of its tag. A text that is no XML changes nothing.
    virtual void UpdateFromXml(std::u16string_view viewData) = 0;
    virtual void SetUIController(IUIController* controller) = 0;

    /// Sets or replaces the tooltip of one window of the view.
    virtual void SetToolTip(HWND window, std::u16string_view text) = 0;
    virtual void RemoveToolTip(HWND window) = 0;

    /// Derives the view's state from its controls and tells the controller when it has changed.
    virtual void UpdateViewState() = 0;
    virtual ViewState GetViewState() const = 0;

    /// The kind is a NotificationKind of the DTM, or a number that an edit model and its pages agree on.
    virtual void OnNotify(int32_t kind, std::u16string_view text) = 0;
    /// A `ListOfControls` document with the tags of the controls: the request for
    /// IParameterAccess::GetViewData.
    virtual std::u16string GetListOfControls() const = 0;
    /// Passes IFdtControl::RefreshEnabled on to every control.
    virtual void RefreshEnabled() = 0;
};
