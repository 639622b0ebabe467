// The look of all windows: style, colours and font.
#pragma once

#include <QColor>

namespace Toolkit {

/// Behind text that cannot be edited.
constexpr QColor ReadOnlyBackground(0xE9, 0xEC, 0xF0);
constexpr QColor LightSelection(0xCD, 0xE0, 0xF6);
/// Toolbar and status bar.
constexpr QColor BarBackground(0xEC, 0xEF, 0xF3);

/// A property of a tree widget: true when lines join its items.
constexpr const char* TreeLinesProperty = "treeLines";

/// Once, on the new application.
void ApplyLook();

} // namespace Toolkit
