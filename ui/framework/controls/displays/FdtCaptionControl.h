// The heading of a group of controls: a bold text, and a line from its end to the right edge.
#pragma once

#include "ui/framework/controls/displays/Separator.h"
#include "ui/framework/controls/displays/SingleWindowControl.h"

class CFdtCaptionControl final : public CSingleWindowControl {
public:
    CFdtCaptionControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {400, 20}) {}

    std::u16string GetControlType() const override { return u"FdtCaptionControl"; }
    void CreateControl() override;
    void SetLabel(std::u16string_view label) override;
    void UpdateFromXml(const IXMLDOMNode& controlData) override { ReadLabel(controlData); }

private:
    /// A child of the caption's window, so that it moves with it.
    CSeparator m_separator;
};
