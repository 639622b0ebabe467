// Icons and bitmaps.
#pragma once

#include "platform/windows/Geometry.h"
#include "platform/windows/drawing/Color.h"
#include "platform/windows/drawing/Resources.h"

#include <memory>
#include <string_view>

/// An unchangeable picture, or none. Copies share it and the last one frees it, so a window that shows a
/// picture keeps it alive. It is drawn from its source for the screen's scale, whatever size it was given.
class CImage {
public:
    struct Data;

    CImage() = default;
    explicit CImage(std::shared_ptr<const Data> data)
        : m_data(std::move(data)) {}

    explicit operator bool() const { return m_data != nullptr; }
    /// True for copies of one picture, not for two that look alike.
    bool operator==(const CImage&) const = default;

    SIZE Size() const;
    /// The number of the resource that it was loaded from; else 0.
    int ResourceId() const;
    COLORREF GetPixel(POINT point) const;
    /// The same picture with every pixel of that colour left out.
    CImage WithTransparentColor(COLORREF color) const;

    /// For the toolkit's side.
    const Data* Source() const { return m_data.get(); }

private:
    std::shared_ptr<const Data> m_data;
};

using HICON = CImage;
using HBITMAP = CImage;

// These answer no picture on failure. A size with a 0 in it means the natural size.
CImage LoadImage(HINSTANCE module, ImageKind kind, int id, SIZE size = {});
/// BMP, ICO, PNG or SVG.
CImage LoadImageFile(std::u16string_view path, SIZE size = {});
CImage CopyImage(const CImage& image, SIZE size = {});
