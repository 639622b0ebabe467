#include "platform/windows/qt/Focus.h"

#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/Peer.h"

#include <QApplication>
#include <QScopedValueRollback>

#include <utility>

namespace Toolkit::Focus {
namespace {

HWND current = nullptr;
HWND parked = nullptr; // is hidden or disabled, and gets the toolkit's focus back afterwards
bool parking = false;

/// A top-level window counts as shown: the toolkit remembers the focus in it until it is.
bool CanTakeInput(const Peer& window) {
    if (window.HasStyle(WS_DISABLED))
        return false;
    return !window.Parent() || (window.HasStyle(WS_VISIBLE) && CanTakeInput(*window.Parent()));
}

void MoveTo(HWND window) {
    if (window == current)
        return;
    const Graveyard::Delay delay;
    const HWND left = std::exchange(current, window);
    const bool leftIsParked = left == parked;
    if (window && window != parked)
        parked = nullptr;
    if (Peer* const peer = Peer::Find(left); peer && !leftIsParked)
        Guarded([&] { peer->Send(WM_KILLFOCUS, std::bit_cast<WPARAM>(window)); });
    if (Peer* const peer = Peer::Find(window); peer && current == window)
        Guarded([&] { peer->Send(WM_SETFOCUS, std::bit_cast<WPARAM>(left)); });
}

/// Clears the toolkit's focus if it lies in the window, and answers who had it.
Peer* ClearIn(Peer& window) {
    QWidget* const widget = window.Widget().window()->focusWidget();
    Peer* const holder = Peer::Of(widget);
    if (!window.Contains(holder))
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
        widget.setFocus(reason); // Follow hears of it, if its top-level window is the active one
        if (!anyIsActive)
            MoveTo(window.Hwnd());
    } else if (!anyIsActive || widget.isActiveWindow()) {
        ClearIn(window.Root());
        if (std::exchange(parked, window.Hwnd()) == current)
            current = nullptr;
        MoveTo(window.Hwnd());
    }
}

void Follow(QWidget* widget) {
    if (parking || QApplication::activePopupWidget() ||
        (widget && widget->window()->windowType() == Qt::Popup))
        return;
    const Peer* const peer = Peer::Of(widget);
    MoveTo(peer ? peer->Hwnd() : nullptr);
}

void KeepDuring(Peer& window, const std::function<void()>& change) {
    if (window.HasStyle(WS_DISABLED) || !window.HasStyle(WS_VISIBLE)) {
        if (const Peer* const holder = ClearIn(window))
            parked = holder->Hwnd();
        const QScopedValueRollback quiet(parking, true);
        change();
        return;
    }
    change();
    if (Peer* const waiting = Peer::Find(parked);
        waiting && CanTakeInput(*waiting) && window.Contains(waiting)) {
        parked = nullptr;
        waiting->Widget().setFocus(Qt::PopupFocusReason); // for this reason a field keeps its selection
    }
}

void Withdraw(Peer& window) {
    ClearIn(window);
    if (window.Contains(Peer::Find(current)))
        current = nullptr;
}

} // namespace Toolkit::Focus
