// A banner: a text on a green gradient.
#pragma once

#include "ui/framework/controls/displays/GradientStatic.h"
#include "ui/framework/controls/displays/SingleWindowControl.h"

/// It has one size, and takes nothing from control data.
class CFdtStaticControl final : public CSingleWindowControl {
public:
    CFdtStaticControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {}) {}

    std::u16string GetControlType() const override { return u"FdtStaticControl"; }
    void CreateControl() override;
    void RefreshEnabled() override { EnableWindow(Handle(), IsEditable()); }

private:
    CGradientStatic m_gradient;
};
