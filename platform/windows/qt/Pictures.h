// Pictures on the toolkit's side.
#pragma once

#include "platform/windows/drawing/Image.h"

class QIcon;
class QPainter;
class QRect;

namespace Toolkit {

/// For the scale of what is painted on; nothing without a picture.
void DrawImage(QPainter& painter, const CImage& image, const QRect& rect);

/// In the picture's size, for the usual scales of screens.
QIcon ToIcon(const CImage& image);

} // namespace Toolkit
