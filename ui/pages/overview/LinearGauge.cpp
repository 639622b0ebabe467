#include "ui/pages/overview/LinearGauge.h"

#include "platform/windows/WindowHandler.h"
#include "platform/windows/drawing/DeviceContext.h"
#include "ui/pages/overview/GaugeScale.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
// In pixels.
constexpr LONG PointerSize = 9;
constexpr LONG BarWidth = 16;
constexpr LONG Gap = 2;
constexpr LONG SmallMarkLength = 4;
constexpr LONG LabelledMarkLength = 8;
/// Leaves room for the upper and the lower half of the ends' labels.
constexpr LONG Margin = 8;

/// As a fraction of the scale: noise at an end is no reason for a warning.
constexpr double EndTolerance = 0.005;

constexpr COLORREF LineColor = RGB(0x7A, 0x82, 0x8C);
constexpr COLORREF BeyondScaleColor = RGB(0xD9, 0x73, 0x0D);

/// The row of pixels for a fraction of the scale.
LONG RowOf(double fraction, const RECT& bar) {
    return bar.bottom - 1 -
           static_cast<LONG>(std::lround(std::clamp(fraction, 0.0, 1.0) * (bar.Height() - 1)));
}

constexpr RECT Inset(const RECT& rect, LONG by) {
    return {rect.left + by, rect.top + by, rect.right - by, rect.bottom - by};
}

class CLinearGauge final : public IGauge, private CWindowHandler {
public:
    explicit CLinearGauge(HWND site) { SubclassWindow(site); }

    void SetScale(double lowerEnd, double upperEnd) override {
        if (const GaugeScale scale{lowerEnd, upperEnd}; std::exchange(m_scale, scale) != scale)
            InvalidateRect(Handle());
    }

    void SetPosition(double value) override {
        if (std::exchange(m_position, value) != value)
            InvalidateRect(Handle());
    }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/, LRESULT& /*result*/) override {
        if (message != WM_PAINT)
            return false;
        CDeviceContext& context = ContextOf(wParam);
        const RECT client = GetClientRect(Handle());
        const RECT bar = MakeRect(Gap + PointerSize + Gap, Margin, BarWidth, client.Height() - 2 * Margin);
        context.FillRect(bar, LineColor);
        context.FillRect(Inset(bar, 1), GetSysColor(COLOR_WINDOW));
        PaintScale(context, bar, client.right);
        if (const auto fraction = m_scale.FractionOf(m_position))
            PaintPosition(context, bar, *fraction);
        return true;
    }

    void PaintScale(CDeviceContext& context, const RECT& bar, LONG right) const {
        const LONG left = bar.right + Gap;
        for (const auto& [fraction, label] : m_scale.Marks()) {
            const LONG row = RowOf(fraction, bar);
            const LONG end = left + (label.empty() ? SmallMarkLength : LabelledMarkLength);
            context.FillRect({left, row, end, row + 1}, LineColor);
            context.DrawText(label, {end + Gap, row - Margin, right, row + 1 + Margin}, {},
                             GetSysColor(COLOR_WINDOWTEXT), DT_LEFT | DT_VCENTER);
        }
    }

    static void PaintPosition(CDeviceContext& context, const RECT& bar, double fraction) {
        const bool onScale = fraction >= -EndTolerance && fraction <= 1 + EndTolerance;
        const LONG row = RowOf(fraction, bar);
        RECT column = Inset(bar, 2);
        column.top = std::max(column.top, row);
        context.FillRect(column, onScale ? GetSysColor(COLOR_ACTIVECAPTION) : BeyondScaleColor);

        const POINT pointer[] = {
            {Gap, row - PointerSize / 2 - 1}, {Gap + PointerSize, row}, {Gap, row + PointerSize / 2 + 1}};
        context.FillPolygon(pointer, onScale ? GetSysColor(COLOR_WINDOWTEXT) : BeyondScaleColor);
    }

    GaugeScale m_scale;
    double m_position = 0;
};
} // namespace

std::shared_ptr<IHostedComponent> CreateLinearGauge(HWND site) {
    return std::make_shared<CLinearGauge>(site);
}
