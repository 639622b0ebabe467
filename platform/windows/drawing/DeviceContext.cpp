/*
 * Draws shapes, text and images with a Qt painter, given coordinates in whole pixels or fractions
 * of them. Methods that change the pen, brush, font, clip or transformation save the painter's
 * state first and restore it afterwards, so no call affects the next. Antialiased shapes are
 * shifted by half a pixel, because Qt puts whole coordinates on the borders between pixels.
 */
#include "platform/windows/drawing/DeviceContext.h"

#include "platform/windows/qt/Conversions.h"
#include "platform/windows/qt/Pictures.h"

#include <QPainter>

using namespace Toolkit;

void CDeviceContext::FillRect(const RECT& rect, COLORREF color) {
    if (!rect.IsEmpty())
        m_painter.fillRect(ToQt(rect), ToQColor(color));
}

void CDeviceContext::FillPolygon(std::span<const POINT> corners, COLORREF color) {
    QPolygonF polygon;
    // Corners go to the middles of their pixels: (3, 4) becomes (3.5, 4.5).
    for (const POINT corner : corners)
        polygon << QPointF(corner.x + 0.5, corner.y + 0.5);
    m_painter.save();
    m_painter.setRenderHint(QPainter::Antialiasing);
    m_painter.setPen(Qt::NoPen);
    m_painter.setBrush(ToQColor(color));
    m_painter.drawPolygon(polygon);
    m_painter.restore();
}

void CDeviceContext::DrawLine(POINT from, POINT to, COLORREF color) {
    // A line without length has no direction for the unit vector below.
    if (from == to)
        return;
    // Through the middles of the pixels, from the near edge of the first to that of the end point.
    QLineF line(ToQt(from), ToQt(to));
    const QLineF step = line.unitVector();
    // From (2, 5) to (6, 5) the step is (1, 0), so the line runs from (2, 5.5) to (6, 5.5). It
    // covers pixels 2 to 5 and leaves out the end point.
    line.translate(0.5 - step.dx() / 2, 0.5 - step.dy() / 2);
    m_painter.save();
    m_painter.setRenderHint(QPainter::Antialiasing);
    // A flat cap, because Qt's default one would lengthen the line by half a pixel at both ends.
    m_painter.setPen(QPen(ToQColor(color), 1, Qt::SolidLine, Qt::FlatCap));
    m_painter.drawLine(line);
    m_painter.restore();
}

void CDeviceContext::DrawPolyline(std::span<const POINTF> corners, COLORREF color, double width,
                                  const RECT& clip) {
    m_painter.save();
    // Narrows a clip that is already set instead of replacing it.
    m_painter.setClipRect(ToQt(clip), Qt::IntersectClip);
    m_painter.translate(0.5, 0.5);
    m_painter.setRenderHint(QPainter::Antialiasing);
    m_painter.setPen(QPen(ToQColor(color), width));
    // Line by line: outlining a long zigzag as one shape takes many times longer.
    for (size_t end = 1; end < corners.size(); ++end)
        m_painter.drawLine(QLineF(corners[end - 1].x, corners[end - 1].y, corners[end].x, corners[end].y));
    m_painter.restore();
}

void CDeviceContext::FillCircle(POINTF middle, double radius, COLORREF color) {
    m_painter.save();
    m_painter.setRenderHint(QPainter::Antialiasing);
    m_painter.setPen(Qt::NoPen);
    m_painter.setBrush(ToQColor(color));
    m_painter.drawEllipse(QPointF(middle.x + 0.5, middle.y + 0.5), radius, radius);
    m_painter.restore();
}

void CDeviceContext::DrawText(std::u16string_view text, const RECT& rect, const LOGFONT& font, COLORREF color,
                              UINT format) {
    int flags = Qt::TextSingleLine;
    // DT_CENTER wins if DT_RIGHT is set as well; with neither the text starts at the left.
    flags |= format & DT_CENTER ? Qt::AlignHCenter : format & DT_RIGHT ? Qt::AlignRight : Qt::AlignLeft;
    flags |= format & DT_VCENTER ? Qt::AlignVCenter : Qt::AlignTop;
    m_painter.save();
    m_painter.setFont(ToQt(font));
    m_painter.setPen(ToQColor(color));
    m_painter.drawText(ToQt(rect), flags, ToQt(text));
    m_painter.restore();
}

void CDeviceContext::DrawImage(const CImage& image, const RECT& rect) {
    // Qualified, because the plain name would find this method and not the function.
    Toolkit::DrawImage(m_painter, image, ToQt(rect));
}
