/*
 * Paints a shadow line with a highlight line right below it, which together look like a groove cut
 * into the dialog surface.
 */
#include "ui/framework/controls/displays/Separator.h"

#include "platform/windows/drawing/DeviceContext.h"

bool CSeparator::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/, LRESULT& /*result*/) {
    if (message != WM_PAINT)
        return false;

    constexpr LONG margin = 2;
    const RECT rect = GetClientRect(Handle());
    const LONG left = rect.left + margin;
    const LONG right = rect.right - margin;
    // The upper of the two middle rows: a height of 20 gives 19 / 2 = 9, so the lines take rows 9
    // and 10.
    const LONG y = rect.top + (rect.Height() - 1) / 2;
    CDeviceContext& context = ContextOf(wParam);
    // The background comes first, since it covers the whole client area and would wipe out the
    // lines.
    context.FillRect(rect, GetSysColor(COLOR_BTNFACE));
    context.DrawLine({left, y}, {right, y}, GetSysColor(COLOR_BTNSHADOW));
    context.DrawLine({left, y + 1}, {right, y + 1}, GetSysColor(COLOR_BTNHIGHLIGHT));
    return true;
}
