#include "ui/framework/controls/FdtControlBase.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/controls/Static.h"
#include "platform/xml/Dom.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/views/IApplicationView.h"

#include <algorithm>
#include <utility>

namespace {
/// Keeps a label's height within what a window can have, whatever a layout description asks for.
constexpr uint32_t MAX_LABEL_LINES = 1000;

int32_t IconOf(ControlState state) {
    switch (state) {
    case ControlState::Modified:
        return SharedIcon::Modified;
    case ControlState::Refreshing:
        return SharedIcon::Refreshing;
    case ControlState::NotAvailable:
        return SharedIcon::NotAvailable;
    case ControlState::Error:
        return SharedIcon::Error;
    case ControlState::Normal:
        break;
    }
    return SharedIcon::Normal;
}

RECT Unite(const RECT& a, const RECT& b) {
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
            std::max(a.bottom, b.bottom)};
}
} // namespace

CFdtControlBase::CFdtControlBase(int32_t controlId, IApplicationView* view, IUIController* controller,
                                 const Geometry& geometry)
    : m_view(view)
    , m_controller(controller)
    , m_controlId(controlId)
    , m_geometry(geometry) {}

bool CFdtControlBase::IsEditable() const {
    return m_enabled && (!m_controller || m_controller->IsEditable());
}

void CFdtControlBase::SetLabelLines(uint32_t lines) {
    if (lines >= 2)
        m_geometry.label.cy = static_cast<LONG>(std::min(lines, MAX_LABEL_LINES)) * GetTextExtent(u"(").cy;
}

void CFdtControlBase::SetPosition(POINT position) {
    const POINT present = GetPosition();
    for (HWND window : GetWindows())
        MoveWindow(window, GetRectInView(window).Offset(position.x - present.x, position.y - present.y));
}

RECT CFdtControlBase::GetBoundingRect() const {
    std::optional<RECT> bounds;
    for (HWND window : GetWindows()) {
        if (!IsWindow(window))
            continue;
        const RECT rect = GetRectInView(window);
        bounds = Unite(bounds.value_or(rect), rect);
    }
    return bounds.value_or(RECT{});
}

RECT CFdtControlBase::GetRectInView(HWND window) const {
    const RECT onScreen = GetWindowRect(window);
    return MakeRect(ScreenToClient(GetViewWindow(), onScreen.TopLeft()), onScreen.Size());
}

HWND CFdtControlBase::GetViewWindow() const { return m_view ? m_view->GetHwnd() : nullptr; }

void CFdtControlBase::SetToolTip(HWND window, std::u16string_view text) const {
    if (!m_view || !window)
        return;
    if (text.empty())
        m_view->RemoveToolTip(window);
    else
        m_view->SetToolTip(window, text);
}

void CFdtControlBase::ShowState(HWND iconWindow, ControlState state) {
    SetStateIcon(iconWindow, state);
    if (std::exchange(m_state, state) != state && m_view)
        m_view->UpdateViewState();
}

void CFdtControlBase::SetStateIcon(HWND iconWindow, ControlState state) {
    CStatic(iconWindow).SetIcon(CSharedIcons::GetIcon(IconOf(state)));
}

void CFdtControlBase::ReadTooltip(const IXMLDOMNode& controlData, HWND window) const {
    if (const auto text = controlData.getAttribute(u"tooltip"))
        SetToolTip(window, *text);
}

void CFdtControlBase::ReadEnabled(const IXMLDOMNode& controlData) {
    m_enabled = CConversions::to_bool(controlData.getAttribute(u"enabled").value_or(u"1"));
    RefreshEnabled();
}
