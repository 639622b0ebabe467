// The keyboard focus as the platform knows it.
//
// The toolkit takes the focus from a widget for a popup, and for good when the widget is hidden or disabled.
// To a field that would mean "send the value". So the focus is kept here, and follows the toolkit's only
// where the user or the program has really moved it.
#pragma once

#include "platform/threads/Messages.h"

#include <Qt>

#include <functional>

class QWidget;

namespace Toolkit {
class Peer;
}

namespace Toolkit::Focus {

HWND Current();
void Set(Peer& window, Qt::FocusReason reason);

/// The toolkit has given its focus to this widget, or to none. None means that another program is in front,
/// and changes nothing.
void Follow(QWidget* widget);

/// Runs a change that shows, hides, enables or disables the window, without moving the focus.
void KeepDuring(Peer& window, const std::function<void()>& change);

/// Takes the focus from the window and its descendants without telling them.
void Withdraw(Peer& window);

/// True while the toolkit's focus is being taken from a widget that is to get it back.
bool IsBeingParked();

} // namespace Toolkit::Focus
