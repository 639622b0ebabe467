// A plain text in a view.
#pragma once

#include "ui/framework/controls/displays/SingleWindowControl.h"

// A static whose label comes from the layout description and is replaced whenever control data
// carries a `label` attribute; 400 by 28 is its size unless the description overwrites it before
// the window is created.
class CFdtStaticTextControl final : public CSingleWindowControl {
public:
    CFdtStaticTextControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {400, 28}) {}

    std::u16string GetControlType() const override { return u"FdtStaticTextControl"; }
    void CreateControl() override { CreateInView(WindowClass::Static); }
    void UpdateFromXml(const IXMLDOMNode& controlData) override { ReadLabel(controlData); }
};
