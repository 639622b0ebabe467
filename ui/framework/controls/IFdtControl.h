// A control as its view, its page and the control factory see it.
#pragma once

#include "ui/framework/controls/ControlState.h"

#include <string>
#include <string_view>

class IXMLDOMNode;

/// The view that holds a control owns it.
class IFdtControl {
public:
    virtual ~IFdtControl() = default;

    /// Creates the control's windows as children of its view.
    virtual void CreateControl() = 0;
    virtual void DestroyControl() = 0;
    virtual void SetLabel(std::u16string_view label) = 0;

    /// The name of the element that stands for this kind of control in a layout description.
    virtual std::u16string GetControlType() const = 0;
    virtual int32_t GetControlId() const = 0;
    /// The id of the control's parameter, in decimal.
    virtual std::u16string GetTag() const = 0;
    /// The view id that the control's events carry.
    virtual void SetViewId(int32_t viewId) = 0;

    /// Takes value and state from a `ControlData` element, without raising an event.
    virtual void UpdateFromXml(const IXMLDOMNode& controlData) = 0;
    virtual ControlState GetState() const = 0;
    /// Asks the controller anew whether the user may edit, and enables or disables the control accordingly.
    virtual void RefreshEnabled() = 0;
};
