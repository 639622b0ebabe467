/*
 * Fills a toolbar with buttons, turns their clicks into action events for the controller and
 * answers requests for tooltips. The resource and file variants load a bitmap, make its mask
 * colour transparent and go through AddIconButton. The texts live in m_tooltips beside the bar's
 * own buttons, so adding or removing a button has to change both. Create comes first: without a
 * window AddIconButton does nothing.
 */
#include "ui/framework/areas/ToolbarArea.h"

#include "platform/windows/controls/ToolBar.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/texts/ITextResource.h"

namespace {
constexpr SIZE BITMAP_SIZE = {16, 15};
/// What is black in a bitmap is not drawn.
constexpr COLORREF MASK_COLOR = RGB(0, 0, 0);

// A tooltip of 255 characters stays whole; one of 300 becomes its first 255 and three dots, 258 in
// all.
std::u16string Shortened(std::u16string_view tooltip) {
    constexpr size_t longest = 255;
    return std::u16string(tooltip.substr(0, longest)) + (tooltip.size() > longest ? u"..." : u"");
}
} // namespace

HWND CToolbarArea::Create(HWND parent) {
    CWindowHandler::Create(parent, {.windowClass = WindowClass::ToolBar, .exStyle = WS_EX_CONTROLPARENT});
    m_height = GetWindowRect(Handle()).Height();
    // A new bar has no buttons, so texts kept from an earlier window would belong to none.
    m_tooltips.clear();
    return Handle();
}

bool CToolbarArea::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/, LRESULT& /*result*/) {
    if (message != OCM_COMMAND || CommandCode(wParam) != BN_CLICKED)
        return false;
    OnClick(CommandId(wParam));
    return true;
}

void CToolbarArea::OnClick(int32_t commandId) const {
    if (!m_controller)
        return;
    CActionEvent click(commandId);
    // The check state is read from the bar at the click and set for check buttons only; the event
    // of a plain button goes out without one.
    if (const auto button = CToolBarCtrl(Handle()).GetButton(commandId);
        button && button->kind == ToolBarButton::Kind::Check)
        click.SetCheckState(button->checked ? CheckState::Checked : CheckState::Unchecked);
    m_controller->FireEvent(click);
}

void CToolbarArea::AddIconButton(int32_t commandId, const HICON& icon, ToolbarButtonKind kind,
                                 std::u16string_view tooltip) {
    // Leaving before either the button or its text is added keeps the two in step.
    if (!Handle() || !icon)
        return;
    // Checked and Unchecked buttons start enabled. A kind other than these two and Plain gives a
    // plain button that starts disabled.
    const bool toggles = kind == ToolbarButtonKind::Checked || kind == ToolbarButtonKind::Unchecked;
    CToolBarCtrl(Handle()).AddButton(
        {.command = commandId,
         .image = icon,
         .kind = toggles ? ToolBarButton::Kind::Check : ToolBarButton::Kind::Plain,
         .enabled = toggles || kind == ToolbarButtonKind::Plain,
         .checked = kind == ToolbarButtonKind::Checked});
    m_tooltips.emplace(commandId, Shortened(tooltip));
}

void CToolbarArea::AddResourceButton(int32_t commandId, int32_t bitmapId, ToolbarButtonKind kind,
                                     std::u16string_view tooltip) {
    const HBITMAP bitmap = LoadImage(GetResourceInstance(), IMAGE_BITMAP, bitmapId, BITMAP_SIZE);
    AddIconButton(commandId, bitmap.WithTransparentColor(MASK_COLOR), kind, tooltip);
}

void CToolbarArea::AddFileButton(int32_t commandId, std::u16string_view bitmapPath, ToolbarButtonKind kind,
                                 std::u16string_view tooltip) {
    const HBITMAP bitmap = LoadImageFile(bitmapPath, BITMAP_SIZE);
    AddIconButton(commandId, bitmap.WithTransparentColor(MASK_COLOR), kind, tooltip);
}

void CToolbarArea::AddSeparator() { CToolBarCtrl(Handle()).AddSeparator(); }

void CToolbarArea::RemoveButton(int32_t commandId) {
    // Erases one text, the first added under this id, because equal keys keep their insertion
    // order. Erasing by key would also drop the texts of other buttons that share the id.
    if (m_tooltips.contains(commandId))
        m_tooltips.erase(m_tooltips.lower_bound(commandId));
    CToolBarCtrl(Handle()).DeleteButton(commandId);
}

void CToolbarArea::EnableButton(int32_t commandId, bool enable) {
    CToolBarCtrl(Handle()).EnableButton(commandId, enable);
}

bool CToolbarArea::GetToolTipText(int32_t commandId, NMTTDISPINFO& request) {
    const auto button = CToolBarCtrl(Handle()).GetButton(commandId);
    if (!button || !m_tooltips.contains(commandId))
        return false;
    // A disabled button shows the common text for disabled buttons in place of its own tooltip.
    if (button->enabled)
        request.text = m_tooltips.lower_bound(commandId)->second;
    else
        request.text = m_textProvider ? m_textProvider->GetTextById(TextId::ButtonDisabled) : u"";
    return true;
}
