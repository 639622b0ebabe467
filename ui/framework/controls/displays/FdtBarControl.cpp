#include "ui/framework/controls/displays/FdtBarControl.h"

#include "dtm/base/Conversions.h"
#include "platform/text/Format.h"
#include "platform/windows/drawing/DeviceContext.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr COLORREF BACKGROUND = RGB(0, 0, 0);
constexpr COLORREF DARK = RGB(0, 125, 0);
constexpr COLORREF LIT = RGB(0, 255, 0);
constexpr LONG TOP_MARGIN = 6;
/// Above and below the text.
constexpr LONG TEXT_MARGIN = 10;
constexpr LONG LINE_PITCH = 3;
constexpr int DECIMALS = 2;
} // namespace

void CFdtBarControl::CreateControl() {
    CreateInView(WindowClass::Static, WS_BORDER | WS_TABSTOP, WS_EX_CLIENTEDGE);
}

void CFdtBarControl::SetLabel(std::u16string_view label) {
    m_valueText = label;
    InvalidateRect(Handle());
}

void CFdtBarControl::UpdateFromXml(const IXMLDOMNode& controlData) {
    Guarded([&] {
        if (const auto maximum = controlData.getAttribute(u"max"))
            m_maximum = CConversions::to_double(*maximum);
        if (const auto minimum = controlData.getAttribute(u"min"))
            m_minimum = CConversions::to_long(*minimum);
        ClearSemanticError();
        if (const auto value = controlData.getAttribute(u"value"))
            ReadValue(*value);
        m_unit = controlData.getAttribute(u"unit").value_or(u"");
        EnableWindow(Handle(), controlData.getAttribute(u"enabled") != u"0");
        InvalidateRect(Handle());
    });
}

void CFdtBarControl::ReadValue(const std::u16string& text) {
    const auto number = ValueOr(std::optional<double>(), [&] { return CConversions::to_double(text); });
    m_value = number ? CGlobalUtilities::RoundToDecimals(*number, DECIMALS) : m_minimum;
    m_valueText = number ? FormatText(u"%.15g", {m_value}) : text;
    if (number && (m_value < m_minimum || m_value > m_maximum))
        SetSemanticError(u"Process value is out of range.");
}

bool CFdtBarControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                          LRESULT& /*result*/) {
    if (message != WM_PAINT)
        return false;

    CDeviceContext& context = ContextOf(wParam);
    const RECT rect = GetClientRect(Handle());
    context.FillRect(rect, BACKGROUND);
    const LONG textHeight = PaintText(context, rect);
    const LONG margin = rect.Width() / 4;
    PaintScale(context, {rect.left + margin, rect.top + TOP_MARGIN, rect.right - margin,
                         rect.bottom - textHeight - 2 * TEXT_MARGIN});
    return true;
}

LONG CFdtBarControl::PaintText(CDeviceContext& context, const RECT& rect) const {
    const std::u16string text = GetText();
    LOGFONT font{.lfHeight = rect.Width() / 4, .lfWeight = FW_THIN, .lfFaceName = u"courier"};
    const SIZE extent = GetTextExtent(text, font);
    // A number with its ends cut off would read as another number.
    const LONG room = rect.Width() - TEXT_MARGIN;
    if (extent.cx > room && room > 0)
        font.lfHeight = std::max<LONG>(font.lfHeight * room / extent.cx, 1);

    const LONG bottom = rect.bottom - TEXT_MARGIN;
    context.DrawText(text, {rect.left, bottom - extent.cy, rect.right, bottom}, font, LIT,
                     DT_CENTER | DT_VCENTER);
    return extent.cy;
}

void CFdtBarControl::PaintScale(CDeviceContext& context, const RECT& scale) const {
    const double minimum = std::trunc(m_minimum);
    const double span = std::trunc(m_maximum) - minimum;
    const double level = scale.bottom - scale.Height() * (std::trunc(m_value) - minimum) / span;
    for (LONG y = scale.top; y <= scale.bottom; y += LINE_PITCH)
        context.DrawLine({scale.left, y}, {scale.right, y}, span > 0 && y >= level ? LIT : DARK);
}
