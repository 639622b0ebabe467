// How the areas scale their pictures.
#pragma once

#include "platform/windows/Geometry.h"

/// The distance that pictures, texts and buttons keep from the edges of an area and from each other.
constexpr LONG AREA_MARGIN = 10;

/// A picture that is higher than the limit shrinks to it and keeps its proportions.
constexpr SIZE FitToHeight(SIZE picture, LONG limit) {
    if (picture.cy <= limit || limit <= 0)
        return picture;
    return {static_cast<LONG>(int64_t{picture.cx} * limit / picture.cy), limit};
}
