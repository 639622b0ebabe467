// How a device-specific user interface adds its own kinds of control to layout descriptions.
#pragma once

#include "ui/framework/controls/IFdtControl.h"

#include <memory>

class IApplicationView;
class IUIController;

class ICustomFdtControlFactory {
public:
    virtual ~ICustomFdtControlFactory() = default;

    /// The control with its windows in the view; null for an element whose name is not known.
    virtual std::unique_ptr<IFdtControl> CreateControl(const IXMLDOMNode& element, IApplicationView* view,
                                                       IUIController* controller) = 0;
};
