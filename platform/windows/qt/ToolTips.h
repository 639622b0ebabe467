// Showing tooltips.
#pragma once

class QPoint;
class QString;
class QWidget;
class QRect;

namespace Toolkit {

class Peer;

/// Plain text, wrapped, until the mouse leaves that part of the widget. An empty text hides the tip.
void ShowToolTip(const QString& text, QPoint screenPoint, QWidget& widget, const QRect& part);

/// The mouse has come to rest on the window: the hooks get a WM_MOUSEMOVE, and a CToolTipCtrl that it is
/// relayed to shows its tip. True when one did.
bool AskHooksForToolTip(Peer& window, QPoint screenPoint);

} // namespace Toolkit
