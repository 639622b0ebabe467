/*
 * Turns the bytes of a resource or file into pictures and renders them at the size that a painter
 * asks for. Decode keeps the SVG text or the decoded pixels as the source; WithSize changes only
 * the nominal size, so resizing loses no quality. Drawing, icons and GetPixel go through
 * Data::Render, which keeps its last result. Content that cannot be decoded ends as an empty
 * CImage.
 */
#include "platform/windows/drawing/Image.h"

#include "platform/files/Files.h"
#include "platform/windows/qt/Conversions.h"
#include "platform/windows/qt/Pictures.h"

#include <QFile>
#include <QIcon>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

#include <algorithm>

using namespace Toolkit;

struct CImage::Data {
    QByteArray drawing; // the source is either this SVG text
    QImage pixels;      // or these
    QSize size;
    int resourceId = 0;
    // Written by the const Render without a lock and shared by the copies of a picture, so two
    // threads must not render one picture at once.
    mutable QImage lastRendered;

    // The reference is to lastRendered: a call with another size overwrites it, so use or copy it
    // first.
    const QImage& Render(QSize wanted) const {
        if (lastRendered.size() == wanted)
            return lastRendered;
        if (drawing.isEmpty())
            return lastRendered = pixels.scaled(wanted, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        // A new QImage has undefined pixels, so it is cleared before the drawing is laid on it.
        lastRendered = QImage(wanted, QImage::Format_ARGB32_Premultiplied);
        lastRendered.fill(Qt::transparent);
        QPainter painter(&lastRendered);
        QSvgRenderer(drawing).render(&painter);
        return lastRendered;
    }
};

namespace {

// A size with a 0 or a negative side keeps the one already in the data: 32 x 32 with {16, 0} stays
// 32 x 32.
CImage WithSize(CImage::Data data, SIZE size) {
    if (size.cx > 0 && size.cy > 0)
        data.size = ToQt(size);
    return data.size.isEmpty() ? CImage() : CImage(std::make_shared<CImage::Data>(std::move(data)));
}

CImage Decode(const QByteArray& content, int resourceId, SIZE size) {
    CImage::Data data;
    data.resourceId = resourceId;
    // SVG is text whose first character after white space is "<"; anything else goes to the
    // toolkit's image readers.
    if (content.trimmed().startsWith('<')) {
        const QSvgRenderer renderer(content);
        data.drawing = content;
        data.size = renderer.isValid() ? renderer.defaultSize() : QSize();
    } else {
        // WithTransparentColor relies on this format, as it reads each pixel as one QRgb.
        data.pixels = QImage::fromData(content).convertToFormat(QImage::Format_ARGB32);
        data.size = data.pixels.size();
    }
    // Tested before WithSize, or a requested size would make a picture out of undecodable content.
    return data.size.isEmpty() ? CImage() : WithSize(std::move(data), size);
}

} // namespace

SIZE CImage::Size() const { return m_data ? FromQt(m_data->size) : SIZE{}; }

int CImage::ResourceId() const { return m_data ? m_data->resourceId : 0; }

COLORREF CImage::GetPixel(POINT point) const {
    // The point counts in the nominal size, not in the source's pixels: at 16 x 16, (15, 15) is
    // inside and (16, 0) answers 0, as black does.
    if (!m_data || !QRect({}, m_data->size).contains(ToQt(point)))
        return 0;
    return FromQt(m_data->Render(m_data->size).pixelColor(ToQt(point)));
}

CImage CImage::WithTransparentColor(COLORREF color) const {
    if (!m_data || m_data->pixels.isNull())
        return *this; // a drawing says itself where it is transparent
    Data data = *m_data;
    // Otherwise Render could answer the old picture, with the colour still in it.
    data.lastRendered = {};
    for (int y = 0; y < data.pixels.height(); ++y) {
        // scanLine detaches the copied QImage from the original, which therefore stays unchanged.
        const std::span row(reinterpret_cast<QRgb*>(data.pixels.scanLine(y)), data.pixels.width());
        // rgb() has full alpha, so only opaque pixels of the colour match; a half-transparent one
        // stays.
        std::ranges::replace(row, ToQColor(color).rgb(), qRgba(0, 0, 0, 0));
    }
    return WithSize(std::move(data), {});
}

CImage LoadImage(HINSTANCE module, ImageKind kind, int id, SIZE size) {
    if (!module)
        return {};
    for (const PictureResource& picture : module->pictures) {
        if (picture.kind == kind && picture.id == id)
            return Decode(QByteArray(picture.content.data(), std::ssize(picture.content)), id, size);
    }
    return {};
}

CImage LoadImageFile(std::u16string_view path, SIZE size) {
    // 64 MiB; a file of exactly that size is still read.
    constexpr qint64 LargestFile = 64 << 20;
    QFile file(QFile::decodeName(NativePath(path).c_str()));
    if (path.empty() || !file.open(QFile::ReadOnly) || file.size() > LargestFile)
        return {};
    return Decode(file.read(file.size()), 0, size);
}

CImage CopyImage(const CImage& image, SIZE size) {
    // The copy has Data of its own, so it does not compare equal to the original.
    return image ? WithSize(*image.Source(), size) : CImage();
}

void Toolkit::DrawImage(QPainter& painter, const CImage& image, const QRect& rect) {
    // The rectangle is in logical units but rendering is in device pixels: 16 x 16 at a ratio of
    // 1.5 is rendered as 24 x 24, so it stays sharp.
    if (image && !rect.isEmpty())
        painter.drawImage(rect, image.Source()->Render(rect.size() * painter.device()->devicePixelRatio()));
}

QIcon Toolkit::ToIcon(const CImage& image) {
    QIcon icon;
    if (!image)
        return icon;
    // A 16 x 16 picture gives pixmaps of 16, 20, 24, 32 and 48 pixels, each rendered from the
    // source.
    for (const double scale : {1.0, 1.25, 1.5, 2.0, 3.0}) {
        const QPixmap pixmap = QPixmap::fromImage(image.Source()->Render(image.Source()->size * scale));
        icon.addPixmap(pixmap);
        icon.addPixmap(pixmap, QIcon::Selected); // or the toolkit tints it, and its colour tells a state
    }
    return icon;
}
