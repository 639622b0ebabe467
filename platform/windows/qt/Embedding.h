// For a program or a component that has widgets of its own.
#pragma once

#include "platform/threads/Messages.h"

class QWidget;

/// The widget of a window; null for a dead handle. A frame may put that of a top-level window into a layout
/// of its own, and a hosted component may put widgets into that of its site. It is never theirs to delete.
QWidget* WidgetOf(HWND window);
