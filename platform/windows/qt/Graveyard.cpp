#include "platform/windows/qt/Graveyard.h"

#include <QPointer>
#include <QWidget>

#include <utility>
#include <vector>

namespace Toolkit::Graveyard {
namespace {
int delays = 0;
std::vector<QPointer<QWidget>> widgets; // one may go with its parent first
} // namespace

Delay::Delay() { ++delays; }
Delay::~Delay() { --delays; }

void Add(QWidget& widget) {
    widget.blockSignals(true);
    widget.hide();
    widgets.emplace_back(&widget);
}

void Clear() {
    if (delays > 0)
        return;
    for (const QPointer<QWidget>& widget : std::exchange(widgets, {}))
        delete widget.data();
}

} // namespace Toolkit::Graveyard
