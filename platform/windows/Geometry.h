// Points, sizes and rectangles. A pixel is one of a screen at 100 %; the toolkit scales for others.
#pragma once

#include "platform/com/Types.h"

struct POINT {
    LONG x = 0;
    LONG y = 0;
    bool operator==(const POINT&) const = default;
};

/// For drawing between pixels. Whole numbers are the middles of pixels.
struct POINTF {
    double x = 0;
    double y = 0;
};

struct SIZE {
    LONG cx = 0;
    LONG cy = 0;
    bool operator==(const SIZE&) const = default;
};

/// The right and the bottom edge lie outside.
struct RECT {
    LONG left = 0;
    LONG top = 0;
    LONG right = 0;
    LONG bottom = 0;

    constexpr LONG Width() const { return right - left; }
    constexpr LONG Height() const { return bottom - top; }
    constexpr POINT TopLeft() const { return {left, top}; }
    constexpr SIZE Size() const { return {Width(), Height()}; }
    constexpr bool IsEmpty() const { return right <= left || bottom <= top; }
    constexpr RECT Offset(LONG dx, LONG dy) const { return {left + dx, top + dy, right + dx, bottom + dy}; }
    bool operator==(const RECT&) const = default;
};

constexpr RECT MakeRect(LONG x, LONG y, LONG width, LONG height) { return {x, y, x + width, y + height}; }
constexpr RECT MakeRect(POINT topLeft, SIZE size) { return MakeRect(topLeft.x, topLeft.y, size.cx, size.cy); }

/// Dialog units as pixels. The factors are fixed and no font is measured, because some windows are placed in
/// pixels between items that are placed in dialog units.
constexpr SIZE DialogUnitsToPixels(SIZE units) { return {units.cx * 6 / 4, units.cy * 13 / 8}; }
