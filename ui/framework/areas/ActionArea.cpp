#include "ui/framework/areas/ActionArea.h"

#include "platform/windows/drawing/DeviceContext.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/PictureFit.h"
#include "ui/framework/events/ActionEvent.h"

#include <algorithm>
#include <utility>

namespace {
constexpr DialogTemplate ActionAreaDialog{
    .id = 105, .size = {249, 28}, .style = WS_CHILD | WS_VISIBLE, .exStyle = WS_EX_CONTROLPARENT};

/// The row is centred for buttons of the usual height.
constexpr LONG BUTTON_HEIGHT = 28;
/// Keeps the last letter of the background text, and the first button, clear of the background's edge.
constexpr LONG BACKGROUND_PADDING = 3;
} // namespace

HWND CActionArea::Create(HWND parent) { return CreateDialog(parent, ActionAreaDialog); }

bool CActionArea::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& /*result*/) {
    switch (message) {
    case WM_INITDIALOG:
        m_height = GetWindowRect(Handle()).Height();
        return true;
    case WM_PAINT:
        Paint(ContextOf(wParam));
        return true;
    case WM_SIZE:
        Arrange();
        return true;
    case WM_COMMAND:
        if (CommandCode(wParam) == BN_CLICKED)
            OnClick(WindowOf(lParam));
        return true;
    case WM_DESTROY:
        m_buttons.clear();
        return false;
    default:
        return false;
    }
}

void CActionArea::OnClick(HWND window) const {
    const auto button = std::ranges::find(m_buttons, window, &ActionButton::window);
    if (button == m_buttons.end() || !m_controller)
        return;
    CActionEvent click(button->actionId);
    m_controller->FireEvent(click);
}

bool CActionArea::AddButton(int32_t actionId, std::u16string_view label, ButtonPlacement placement,
                            const RECT& rect) {
    if (FindButton(actionId) || !Handle())
        return false;
    const HWND window = CreateWindowEx(Handle(), {.windowClass = WindowClass::Button,
                                                  .text = label,
                                                  .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                                                  .rect = rect});
    m_buttons.push_back({window, actionId, placement});
    Arrange();
    return true;
}

bool CActionArea::RemoveButton(int32_t actionId) {
    const HWND window = FindButton(actionId);
    if (!window)
        return false;
    std::erase_if(m_buttons, [&](const ActionButton& button) { return button.window == window; });
    DestroyWindow(window);
    Arrange();
    return true;
}

void CActionArea::RemoveAllButtons() {
    for (const ActionButton& button : std::exchange(m_buttons, {}))
        DestroyWindow(button.window);
}

bool CActionArea::SetButtonText(std::u16string_view label, int32_t actionId) {
    return SetWindowText(FindButton(actionId), label);
}

void CActionArea::EnableButton(int32_t actionId, bool enable) { EnableWindow(FindButton(actionId), enable); }

void CActionArea::EnableAllButtons(bool enable) {
    for (const ActionButton& button : m_buttons)
        EnableWindow(button.window, enable);
}

HWND CActionArea::FindButton(int32_t actionId) const {
    const auto button = std::ranges::find(m_buttons, actionId, &ActionButton::actionId);
    return button == m_buttons.end() ? nullptr : button->window;
}

void CActionArea::Arrange() const {
    const RECT client = GetClientRect(Handle());
    const LONG top = client.Height() / 2 - BUTTON_HEIGHT / 2;

    LONG left = m_backgroundSize.cx > 0 ? AREA_MARGIN + m_backgroundSize.cx + BACKGROUND_PADDING : 0;
    LONG right = client.Width();
    for (const ActionButton& button : m_buttons)
        if (button.placement == ButtonPlacement::Right)
            right -= GetWindowRect(button.window).Width() + AREA_MARGIN;

    for (const ActionButton& button : m_buttons) {
        const SIZE size = GetWindowRect(button.window).Size();
        if (button.placement == ButtonPlacement::Left) {
            MoveWindow(button.window, MakeRect({left + AREA_MARGIN, top}, size));
            left += AREA_MARGIN + size.cx;
        } else if (button.placement == ButtonPlacement::Right) {
            MoveWindow(button.window, MakeRect({right, top}, size));
            right += size.cx + AREA_MARGIN;
        }
    }
}

LONG CActionArea::BackgroundHeightLimit() const { return m_height - 2 * AREA_MARGIN; }

bool CActionArea::SetBackgroundBitmap(std::u16string_view path) {
    const HBITMAP bitmap = LoadImageFile(path);
    if (!bitmap || MakeRect({}, bitmap.Size()).IsEmpty())
        return false;
    SetBackground(bitmap.WithTransparentColor(bitmap.GetPixel({0, 0})),
                  FitToHeight(bitmap.Size(), BackgroundHeightLimit()));
    return true;
}

bool CActionArea::SetBackgroundText(std::u16string_view text, const LOGFONT& font, COLORREF color) {
    BackgroundText line{std::u16string(text), font, color};
    line.font.lfHeight = BackgroundHeightLimit();
    const LONG width = text.empty() ? 0 : GetTextExtent(text, line.font).cx + BACKGROUND_PADDING;
    SetBackground(std::move(line), {width, BackgroundHeightLimit()});
    return true;
}

void CActionArea::SetBackground(Background background, SIZE size) {
    m_background = std::move(background);
    m_backgroundSize = size;
    Arrange();
    InvalidateRect(Handle());
}

void CActionArea::Paint(CDeviceContext& context) const {
    const RECT place = MakeRect({AREA_MARGIN, AREA_MARGIN}, m_backgroundSize);
    if (const auto* bitmap = std::get_if<HBITMAP>(&m_background))
        context.DrawImage(*bitmap, place);
    else if (const auto* line = std::get_if<BackgroundText>(&m_background))
        context.DrawText(line->text, place, line->font, line->color);
}
