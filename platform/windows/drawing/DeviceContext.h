// What a handler paints with.
#pragma once

#include "platform/threads/Messages.h"
#include "platform/windows/drawing/Font.h"
#include "platform/windows/drawing/Image.h"

#include <bit>
#include <span>

class QPainter;

constexpr UINT DT_LEFT = 0;
constexpr UINT DT_CENTER = 1;
constexpr UINT DT_RIGHT = 2;
constexpr UINT DT_VCENTER = 4;

/// Paints in a window's client coordinates, without flicker, for the time of one WM_PAINT or WM_ERASEBKGND.
class CDeviceContext {
public:
    explicit CDeviceContext(QPainter& painter)
        : m_painter(painter) {}

    void FillRect(const RECT& rect, COLORREF color);
    /// With smooth edges; the corners are the middles of their pixels.
    void FillPolygon(std::span<const POINT> corners, COLORREF color);
    /// One pixel wide, without its end point.
    void DrawLine(POINT from, POINT to, COLORREF color);
    /// With smooth edges, cut off at the rectangle.
    void DrawPolyline(std::span<const POINTF> corners, COLORREF color, double width, const RECT& clip);
    void FillCircle(POINTF middle, double radius, COLORREF color);
    /// One line on a transparent background, cut off at the rectangle; "&" is shown as it is.
    void DrawText(std::u16string_view text, const RECT& rect, const LOGFONT& font, COLORREF color,
                  UINT format = DT_LEFT);
    /// Scaled smoothly to the rectangle.
    void DrawImage(const CImage& image, const RECT& rect);

private:
    QPainter& m_painter;
};

inline CDeviceContext& ContextOf(WPARAM wParam) { return *std::bit_cast<CDeviceContext*>(wParam); }
