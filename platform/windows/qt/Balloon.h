// Gives the toolkit's tooltip the shape of a balloon.
#pragma once

#include <QPoint>

namespace Toolkit::Balloon {

/// Shapes the tip that is shown now, with its stem towards the point on the screen.
void Apply(QPoint screenPoint);
/// The toolkit shows the next tip in the same widget: this makes it plain again.
void Remove();

} // namespace Toolkit::Balloon
