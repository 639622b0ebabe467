/*
 * Paints the window in 255 vertical bands of slowly changing colour and draws the window text over
 * them in bold. New colours only invalidate the window; the next WM_PAINT uses them.
 */
#include "ui/framework/controls/displays/GradientStatic.h"

#include "platform/windows/drawing/DeviceContext.h"

namespace {
constexpr int BAND_COUNT = 255;
constexpr LONG TEXT_MARGIN = 10;
} // namespace

void CGradientStatic::SetColors(COLORREF start, COLORREF end) {
    m_startColor = start;
    m_endColor = end;
    InvalidateRect(Handle());
}

COLORREF CGradientStatic::ColorOfBand(int band) const {
    const auto blend = [&](BYTE (*channel)(COLORREF)) {
        // Signed arithmetic lets a channel fall as well as rise. From 32 to 140, band 128 gives 32
        // + 108 * 128 / 255 = 86, and the last band, 254, gives 139, just short of the end colour.
        const int start = channel(m_startColor);
        return static_cast<BYTE>(start + (channel(m_endColor) - start) * band / BAND_COUNT);
    };
    return RGB(blend(GetRValue), blend(GetGValue), blend(GetBValue));
}

bool CGradientStatic::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                           LRESULT& /*result*/) {
    if (message != WM_PAINT)
        return false;

    CDeviceContext& context = ContextOf(wParam);
    RECT rect = GetClientRect(Handle());
    // Multiplying before dividing leaves no gaps: each band ends where the next begins, and
    // leftOf(255) is exactly the right edge. In a window narrower than 255 some bands are empty.
    const auto leftOf = [&](int band) { return rect.left + band * rect.Width() / BAND_COUNT; };
    for (int band = 0; band < BAND_COUNT; ++band)
        context.FillRect({leftOf(band), rect.top, leftOf(band + 1), rect.bottom}, ColorOfBand(band));

    // A changed copy of the window's font; the window keeps its own.
    LOGFONT font = GetWindowFont(Handle());
    font.lfWeight = FW_BOLD;
    rect.left += TEXT_MARGIN;
    context.DrawText(GetWindowText(Handle()), rect, font, GetSysColor(COLOR_CAPTIONTEXT),
                     DT_LEFT | DT_VCENTER);
    return true;
}
