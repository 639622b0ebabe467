// The transmitter's own kinds of control: banner, date picker and numeric field.
#pragma once

#include "ui/framework/controls/factory/ICustomFdtControlFactory.h"

/// An edit model owns one, and beside it its registration with CFdtControlFactory::SetCustomFactory.
class CCustomControlFactory final : public ICustomFdtControlFactory {
public:
    std::unique_ptr<IFdtControl> CreateControl(const IXMLDOMNode& element, IApplicationView* view,
                                               IUIController* controller) override;
};
