// Between the platform's values and the toolkit's.
#pragma once

#include "platform/windows/Geometry.h"
#include "platform/windows/drawing/Color.h"
#include "platform/windows/drawing/Font.h"

#include <QColor>
#include <QRect>
#include <QString>

class QFont;

namespace Toolkit {

// toString copies the characters, so the result may outlive the view.
inline QString ToQt(std::u16string_view text) { return QStringView(text).toString(); }
inline QPoint ToQt(POINT point) { return {point.x, point.y}; }
inline QSize ToQt(SIZE size) { return {size.cx, size.cy}; }
// Built from the width, as RECT's right edge lies outside but QRect::right() is the last column:
// 10 to 30 becomes width 20, with right() 29.
inline QRect ToQt(const RECT& rect) { return {rect.left, rect.top, rect.Width(), rect.Height()}; }
QFont ToQt(const LOGFONT& font);

inline QColor ToQColor(COLORREF color) { return {GetRValue(color), GetGValue(color), GetBValue(color)}; }
inline QColor ToQColor(SystemColor color) { return ToQColor(GetSysColor(color)); }

inline std::u16string FromQt(const QString& text) { return text.toStdU16String(); }
inline POINT FromQt(QPoint point) { return {point.x(), point.y()}; }
inline SIZE FromQt(QSize size) { return {size.width(), size.height()}; }
// Taken from the width too, since QRect::right() would make it one pixel too narrow.
inline RECT FromQt(const QRect& rect) { return MakeRect(rect.x(), rect.y(), rect.width(), rect.height()); }
// Alpha is dropped: a transparent pixel answers its bare red, green and blue.
inline COLORREF FromQt(const QColor& color) { return RGB(color.red(), color.green(), color.blue()); }

} // namespace Toolkit
