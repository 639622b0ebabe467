/*
 * Creates a static of 400 by 20 and has a second handler on the same window paint it.
 */
#include "ui/framework/controls/displays/FdtStaticControl.h"

void CFdtStaticControl::CreateControl() {
    Create(GetViewWindow(), {.windowClass = WindowClass::Static, .rect = MakeRect(0, 0, 400, 20)});
    // Must come before SetColors, which invalidates the gradient's own window.
    m_gradient.SubclassWindow(Handle());
    m_gradient.SetColors(RGB(32, 151, 64), RGB(140, 200, 90));
}
