#include "platform/windows/qt/Peer.h"

#include "platform/windows/qt/Focus.h"
#include "platform/windows/qt/Graveyard.h"

#include <algorithm>
#include <map>
#include <utility>

namespace Toolkit {
namespace {

/// Never destroyed: static objects of the program may still ask for their windows when they go.
std::map<HWND, Peer*>& Windows() {
    static auto& windows = *std::make_unique<std::map<HWND, Peer*>>().release();
    return windows;
}

} // namespace

Peer* Peer::Find(HWND window) {
    const auto found = Windows().find(window);
    return found == Windows().end() ? nullptr : found->second;
}

Peer* Peer::Of(QWidget* widget) {
    for (; widget; widget = widget->isWindow() ? nullptr : widget->parentWidget()) {
        if (auto* const peer = dynamic_cast<Peer*>(widget); peer && peer->IsAlive())
            return peer;
    }
    return nullptr;
}

void Peer::DestroyAll() {
    while (!Windows().empty())
        Windows().begin()->second->Root().Destroy();
}

HWND Peer::Open(Peer* parent, const WindowDescription& description) {
    m_handle = Create();
    m_life = Life::Alive;
    Windows().emplace(m_handle, this);
    m_class = description.windowClass;
    m_id = description.id;
    m_style = description.style & ~(WS_VISIBLE | WS_DISABLED);
    m_exStyle = description.exStyle;
    m_widget.hide();
    // Tab is ours alone, so that the toolkit never chooses a widget for the focus.
    if (m_widget.focusPolicy() != Qt::NoFocus)
        m_widget.setFocusPolicy(Qt::ClickFocus);
    if (parent) {
        m_widget.setParent(&parent->Container());
        m_widget.lower();
        parent->m_children.push_back(this);
        parent->LowerBackdrops();
        parent->OnChildMoved();
    }
    SetFont({});
    SetStyle(description.style, description.exStyle);
    if (!description.text.empty())
        SetText(ToQt(description.text));
    m_parent = parent; // only now, so that the parent is not notified of the first text
    const RECT& rect = description.rect;
    Move({rect.left, rect.top, rect.Width(), InitialHeight(rect.Height())});
    return m_handle;
}

void Peer::Destroy() {
    if (m_life != Life::Alive)
        return;
    const Graveyard::Delay delay;
    m_life = Life::Dying;
    Focus::Withdraw(*this);
    m_handlers.Announce(WM_DESTROY);
    while (!m_children.empty()) {
        Peer* const child = m_children.front();
        child->Destroy();
        // A child that destroyed us from its own WM_DESTROY ends after us.
        child->m_parent = nullptr;
        std::erase(m_children, child);
    }
    m_handlers.Announce(WM_NCDESTROY);
    m_handlers.Release();

    Focus::Withdraw(*this); // a handler may have set it again
    m_life = Life::Dead;
    Windows().erase(m_handle);
    CWindowImpl::DestroyWindow();
    if (m_parent)
        std::erase(std::exchange(m_parent, nullptr)->m_children, this);
    OnDestroyed();
    Graveyard::Add(m_widget);
}

Peer& Peer::Root() { return m_parent ? m_parent->Root() : *this; }

bool Peer::Contains(const Peer* other) const {
    while (other && other != this)
        other = other->m_parent;
    return other != nullptr;
}

void Peer::PlaceAfter(const Peer& sibling) {
    if (!m_parent || sibling.m_parent != m_parent || &sibling == this)
        return;
    std::vector<Peer*>& order = m_parent->m_children;
    std::erase(order, this);
    order.insert(std::ranges::find(order, &sibling) + 1, this);
    for (Peer* const child : order)
        child->m_widget.lower();
    m_parent->LowerBackdrops();
}

void Peer::LowerBackdrops() {
    for (Peer* const child : m_children) {
        if (child->IsBackdrop())
            child->m_widget.lower();
    }
}

void Peer::SetStyle(DWORD style, DWORD exStyle) {
    const DWORD changed = std::exchange(m_style, style) ^ style;
    m_exStyle = exStyle;
    ApplyStyle();
    if (changed & (WS_VISIBLE | WS_DISABLED)) {
        Focus::KeepDuring(*this, [this] {
            m_widget.setEnabled(!HasStyle(WS_DISABLED));
            m_widget.setVisible(HasStyle(WS_VISIBLE));
        });
    }
}

void Peer::SetFont(const LOGFONT& font) {
    m_font = font;
    m_widget.setFont(ToQt(font));
}

void Peer::SetText(const QString& text) {
    if (std::exchange(m_text, text) == text)
        return;
    m_widget.setAccessibleName(text);
    if (m_widget.isWindow())
        m_widget.setWindowTitle(text);
    m_widget.update();
}

void Peer::Move(const QRect& rect) {
    const QPoint topLeft =
        m_parent ? m_parent->Container().mapFrom(&m_parent->m_widget, rect.topLeft()) : rect.topLeft();
    SetPlace({topLeft, rect.size()});
}

void Peer::Resize(QSize size) { SetPlace({Place().topLeft(), size}); }

void Peer::SetPlace(const QRect& place) {
    const Graveyard::Delay delay;
    const QRect before = Place();
    m_widget.setGeometry({place.topLeft() + QPoint(0, m_shift), FitSize(place.size().expandedTo({0, 0}))});
    ReportSize();
    if (Place() == before)
        return;
    if (m_parent)
        m_parent->OnChildMoved();
    Send(WM_WINDOWPOSCHANGED);
}

void Peer::SetShift(int shift) {
    m_widget.move(Place().topLeft() + QPoint(0, shift));
    m_shift = shift;
}

void Peer::ReportSize() {
    Arrange();
    const QSize size = ClientSize();
    if (std::exchange(m_reportedSize, size) != size)
        Send(WM_SIZE, 0, MAKELPARAM(size.width(), size.height()));
}

LRESULT Peer::Send(UINT message, WPARAM wParam, LPARAM lParam) {
    if (!IsAlive())
        return 0;
    LRESULT result = 0;
    if (m_handlers.Offer({m_handle, message, wParam, lParam}, result))
        return result;
    if (message == m_awaited)
        m_awaited = WM_NULL;
    return IsAlive() ? DefaultProc(message, wParam, lParam) : 0;
}

bool Peer::Passes(UINT message, WPARAM wParam, LPARAM lParam) {
    m_awaited = message;
    Send(message, wParam, lParam);
    return std::exchange(m_awaited, WM_NULL) == WM_NULL && IsAlive();
}

bool Peer::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    result = Send(message, wParam, lParam);
    return true;
}

LRESULT Peer::DefaultProc(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CLOSE)
        Destroy();
    else if (message == WM_HELP && m_parent)
        return m_parent->Send(message, wParam, lParam);
    return 0;
}

void Peer::Command(UINT code, int id) {
    if (m_parent)
        m_parent->Send(WM_COMMAND, MAKEWPARAM(id, static_cast<int>(code)), std::bit_cast<LPARAM>(m_handle));
}

void Peer::Notify(NMHDR& header) {
    if (m_parent)
        m_parent->Send(WM_NOTIFY, header.idFrom, std::bit_cast<LPARAM>(&header));
}

} // namespace Toolkit
