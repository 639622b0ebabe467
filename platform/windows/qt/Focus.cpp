#include "platform/windows/qt/Focus.h"

#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/Peer.h"

#include <QApplication>
#include <QScopedValueRollback>
#include <QVariant>

#include <utility>

namespace Toolkit::Focus {
namespace {

HWND current = nullptr;
bool parking = false;

/// A parked window is hidden or disabled, and gets the toolkit's focus back afterwards. Like that focus, it
/// is kept for each top-level widget.
constexpr const char* ParkedProperty = "parkedWindow";

HWND ParkedBeside(const QWidget& widget) {
    return static_cast<HWND>(widget.window()->property(ParkedProperty).value<void*>());
}

void ParkBeside(const QWidget& widget, HWND window) {
    widget.window()->setProperty(ParkedProperty, QVariant::fromValue<void*>(window));
}

bool IsParked(HWND window) {
    return Ask<Peer>(window, [window](Peer& peer) { return ParkedBeside(peer.Widget()) == window; });
}

/// A top-level window counts as shown: the toolkit remembers the focus in it until it is.
bool CanTakeInput(const Peer& window) {
    if (window.HasStyle(WS_DISABLED))
        return false;
    return !window.Parent() || (window.HasStyle(WS_VISIBLE) && CanTakeInput(*window.Parent()));
}

/// The widget may be one of the frame's own, or null.
void MoveTo(QWidget* widget) {
    const Peer* const target = Peer::Of(widget);
    const HWND window = target ? target->Hwnd() : nullptr;
    const bool leftIsParked = IsParked(current);
    if (widget && !IsParked(window))
        ParkBeside(*widget, nullptr);
    if (window == current)
        return;
    const Graveyard::Delay delay;
    const HWND left = std::exchange(current, window);
    if (Peer* const peer = Peer::Find(left); peer && !leftIsParked)
        Guarded([&] { peer->Send(WM_KILLFOCUS, std::bit_cast<WPARAM>(window)); });
    if (Peer* const peer = Peer::Find(window); peer && current == window)
        Guarded([&] { peer->Send(WM_SETFOCUS, std::bit_cast<WPARAM>(left)); });
}

/// Clears the toolkit's focus if it lies in the window, and answers who had it.
Peer* ClearIn(Peer& window) {
    QWidget* const widget = window.Widget().window()->focusWidget();
    Peer* const holder = Peer::Of(widget);
    if (!window.Contains(holder) || widget->isWindow())
        return nullptr;
    const QScopedValueRollback quiet(parking, true);
    widget->clearFocus();
    return holder;
}

} // namespace

HWND Current() { return current; }

bool IsBeingParked() { return parking; }

void Set(Peer& window, Qt::FocusReason reason) {
    if (window.HasStyle(WS_DISABLED))
        return;
    const Graveyard::Delay delay;
    QWidget& widget = window.Widget();
    const bool anyIsActive = QApplication::activeWindow() != nullptr;
    if (CanTakeInput(window)) {
        widget.setFocus(reason);
        // Follow has heard of it only in the active top-level window, and only while no popup is open.
        if (!anyIsActive || (QApplication::activePopupWidget() && widget.isActiveWindow()))
            MoveTo(&widget);
    } else if (!anyIsActive || widget.isActiveWindow()) {
        ClearIn(window.Root());
        if (IsParked(current))
            current = nullptr;
        ParkBeside(widget, window.Hwnd());
        MoveTo(&widget);
    }
}

void Follow(QWidget* widget) {
    if (!widget || parking || QApplication::activePopupWidget() ||
        widget->window()->windowType() == Qt::Popup)
        return;
    // The window is active again, and what had the focus in it is still hidden or disabled.
    if (widget->isWindow() && ParkedBeside(*widget))
        return;
    // A dialog of the toolkit's, or a window without a focus: who was typing goes on afterwards.
    const Peer* const holder = Peer::Find(current);
    if (holder && widget->window() != holder->Widget().window() && (widget->isWindow() || !Peer::Of(widget)))
        return;
    MoveTo(widget);
}

void KeepDuring(Peer& window, const std::function<void()>& change) {
    if (window.HasStyle(WS_DISABLED) || !window.HasStyle(WS_VISIBLE)) {
        if (const Peer* const holder = ClearIn(window))
            ParkBeside(window.Widget(), holder->Hwnd());
        const QScopedValueRollback quiet(parking, true);
        change();
        return;
    }
    change();
    if (Peer* const waiting = Peer::Find(ParkedBeside(window.Widget()));
        waiting && CanTakeInput(*waiting) && window.Contains(waiting)) {
        ParkBeside(window.Widget(), nullptr);
        waiting->Widget().setFocus(Qt::PopupFocusReason); // for this reason a field keeps its selection
    }
}

void Withdraw(Peer& window) {
    ClearIn(window);
    if (window.Contains(Peer::Find(current)))
        current = nullptr;
}

} // namespace Toolkit::Focus
