// Where the widgets of destroyed windows wait to be deleted.
#pragma once

class QWidget;

/// A window may be destroyed inside its own click, or inside a dialog that this click opened; the toolkit's
/// code for the click is then still running. So widgets are deleted only while no handler runs at all.
namespace Toolkit::Graveyard {

/// Exists while a handler or a hook is being called.
class Delay {
public:
    Delay();
    Delay(const Delay&) = delete;
    Delay& operator=(const Delay&) = delete;
    ~Delay();
};

void Add(QWidget& widget);

/// For the event loop: deletes the widgets, unless a Delay exists.
void Clear();

} // namespace Toolkit::Graveyard
