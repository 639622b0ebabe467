/*
 * Carries out the handle-based window calls by looking up the peer behind a handle and passing the
 * request to it or to its toolkit widget. Creation picks a peer for the window class and opens it,
 * under its owner or as a top-level window. Changes go through Peer::Find and are skipped when it
 * gives null, while questions go through Ask, which supplies an empty answer for a dead handle. No
 * state is kept here: style, text, font and children are asked of the peer every time.
 */
#include "platform/windows/WindowFunctions.h"

#include "platform/windows/qt/Embedding.h"
#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Panel.h"

#include <QCoreApplication>

#include <algorithm>

using namespace Toolkit;

namespace {

// The style matters only to edits and buttons, whose kind is fixed at creation. The switch has no
// default, so a compiler can warn when a new window class is left out.
Peer* NewPeer(WindowClass windowClass, DWORD style) {
    switch (windowClass) {
    case WindowClass::Window:
        break;
    case WindowClass::Static:
        return NewStatic();
    case WindowClass::Edit:
        return NewEdit(style);
    case WindowClass::Button:
        return NewButton(style);
    case WindowClass::ComboBox:
        return NewComboBox();
    case WindowClass::DateTimePicker:
        return NewDateTimePicker();
    case WindowClass::IPAddress:
        return NewIPAddress();
    case WindowClass::TreeView:
        return NewTreeView();
    case WindowClass::ListView:
        return NewListView();
    case WindowClass::TabControl:
        return NewTabControl();
    case WindowClass::ToolBar:
        return NewToolBar();
    case WindowClass::StatusBar:
        return NewStatusBar();
    case WindowClass::ProgressBar:
        return NewProgressBar();
    case WindowClass::Splitter:
        return NewSplitter();
    }
    return new Panel;
}

/// The toolkit's screen point of the client area's corner.
QPoint ClientOrigin(const Peer& peer) { return peer.Widget().mapToGlobal(QPoint()); }

} // namespace

QWidget* WidgetOf(HWND window) {
    return Ask<Peer>(window, [](Peer& peer) { return &peer.Widget(); });
}

HWND CreateWindowEx(HWND parent, const WindowDescription& description) {
    Peer* const owner = Peer::Find(parent);
    // A parent that is already being destroyed gets no new children, for instance from a
    // WM_DESTROY handler.
    if (!owner || owner->IsBeingDestroyed())
        return nullptr;
    WindowDescription child = description;
    // WS_CHILD is forced on the copy, so callers and dialog templates may leave it out.
    child.style |= WS_CHILD;
    return NewPeer(child.windowClass, child.style)->Open(owner, child);
}

HWND CreateTopLevelWindow(std::u16string_view title, SIZE clientSize) {
    // Qt ends the program when a widget is made before the application object, so this must come
    // before the new Panel.
    if (!QCoreApplication::instance())
        return nullptr;
    Peer* const peer = new Panel;
    const HWND window = peer->Open(nullptr, {.text = title, .style = 0, .rect = MakeRect({}, clientSize)});
    peer->Widget().setAttribute(Qt::WA_Moved, false); // the desktop chooses its place
    return window;
}

bool DestroyWindow(HWND window) {
    Peer* const peer = Peer::Find(window);
    if (peer)
        peer->Destroy();
    // The pointer is only compared with null here and not followed, since the peer may be gone
    // after Destroy. The result tells whether the handle was alive before the call.
    return peer != nullptr;
}

bool IsWindow(HWND window) { return Peer::Find(window) != nullptr; }

HWND GetParent(HWND window) {
    const Peer* const parent = Ask<Peer>(window, &Peer::Parent);
    return parent ? parent->Hwnd() : nullptr;
}

bool IsChild(HWND parent, HWND window) {
    // The comparison settles the case of a window and itself, whatever Contains answers for it.
    return parent != window &&
           Ask<Peer>(parent, [&](Peer& peer) { return peer.Contains(Peer::Find(window)); });
}

HWND GetDlgItem(HWND dialog, int id) {
    return Ask<Peer>(dialog, [id](Peer& peer) {
        // Ids may repeat: of two children with id 7, the one that comes first in Children() is
        // returned.
        const auto item = std::ranges::find(peer.Children(), id, &Peer::Id);
        return item == peer.Children().end() ? nullptr : (*item)->Hwnd();
    });
}

int GetDlgCtrlID(HWND window) { return Ask<Peer>(window, &Peer::Id); }

void ShowWindow(HWND window, ShowCommand command) {
    if (Peer* const peer = Peer::Find(window))
        peer->SetStyleBits(WS_VISIBLE, command == SW_SHOW);
}

void EnableWindow(HWND window, bool enable) {
    if (Peer* const peer = Peer::Find(window))
        peer->SetStyleBits(WS_DISABLED, !enable);
}

// IsWindow is needed because a dead handle has style 0, which would read as enabled. Only the
// window's own flag counts, not that of an ancestor.
bool IsWindowEnabled(HWND window) { return IsWindow(window) && !(GetWindowStyle(window) & WS_DISABLED); }

bool IsWindowVisible(HWND window) {
    // Qt's isVisible also takes the ancestors into account, so this can be false while WS_VISIBLE
    // is set.
    return Ask<Peer>(window, [](Peer& peer) { return peer.Widget().isVisible(); });
}

DWORD GetWindowStyle(HWND window) { return Ask<Peer>(window, &Peer::Style); }

void ModifyStyle(HWND window, DWORD remove, DWORD add) {
    // Bits are removed first and then added, so a bit in both arguments ends up set. Style
    // 0x50000000 with remove 0x10000000 and add 0x08000000 becomes 0x48000000.
    if (Peer* const peer = Peer::Find(window))
        peer->SetStyle((peer->Style() & ~remove) | add, peer->ExStyle());
}

bool SetWindowText(HWND window, std::u16string_view text) {
    Peer* const peer = Peer::Find(window);
    if (peer)
        peer->SetText(ToQt(text));
    return peer != nullptr;
}

std::u16string GetWindowText(HWND window) { return FromQt(Ask<Peer>(window, &Peer::Text)); }

void SetFieldName(HWND field, std::u16string_view name) {
    if (Peer* const peer = Peer::Find(field); peer && peer->IsField())
        peer->Widget().setAccessibleName(ToQt(name));
}

void SetWindowFont(HWND window, const LOGFONT& font) {
    if (Peer* const peer = Peer::Find(window))
        peer->SetFont(font);
}

LOGFONT GetWindowFont(HWND window) {
    return Ask<Peer>(window, [](Peer& peer) { return peer.Font(); });
}

void SetBackgroundColor(HWND window, COLORREF color) {
    if (auto* const canvas = Find<Canvas>(window))
        canvas->SetBackground(ToQColor(color));
}

RECT GetWindowRect(HWND window) {
    return Ask<Peer>(window, [](Peer& peer) {
        // The top edge lies Shift() pixels above the client corner: with the corner at (100, 50)
        // and a shift of 3 it is at 47. Qt's size() leaves out the desktop's frame, so a top-level
        // window is measured without its title bar.
        return FromQt(QRect(ClientOrigin(peer) - QPoint(0, peer.Shift()), peer.Widget().size()));
    });
}

RECT GetClientRect(HWND window) {
    return Ask<Peer>(window, [](Peer& peer) { return MakeRect({}, FromQt(peer.ClientSize())); });
}

POINT ScreenToClient(HWND window, POINT point) {
    // With the client corner at screen point (300, 200), the point (310, 250) becomes (10, 50).
    // Points left of or above the corner come out negative.
    return FromQt(ToQt(point) - Ask<Peer>(window, ClientOrigin));
}

void MoveWindow(HWND window, const RECT& rect) {
    if (Peer* const peer = Peer::Find(window))
        peer->Move(ToQt(rect));
}

void PlaceWindowAfter(HWND window, HWND sibling) {
    Peer* const peer = Peer::Find(window);
    const Peer* const other = Peer::Find(sibling);
    if (peer && other)
        peer->PlaceAfter(*other);
}

void InvalidateRect(HWND window) {
    // Qt merges several update() calls into one later paint, so this may be called freely after
    // each change.
    if (QWidget* const widget = WidgetOf(window))
        widget->update();
}

void UpdateWindow(HWND window) {
    // The paint handlers run inside this call, so calling it from one of them would recurse.
    if (QWidget* const widget = WidgetOf(window))
        widget->repaint();
}

void SetWindowContextHelpId(HWND window, DWORD id) {
    if (Peer* const peer = Peer::Find(window))
        peer->SetHelpId(id);
}
