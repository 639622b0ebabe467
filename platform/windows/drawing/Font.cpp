#include "platform/windows/drawing/Font.h"

#include "platform/windows/qt/Conversions.h"

#include <QCoreApplication>
#include <QFont>
#include <QFontMetricsF>

#include <algorithm>
#include <cmath>

QFont Toolkit::ToQt(const LOGFONT& font) {
    // The dialog templates were laid out for these; a line is then as high as 8 dialog units.
    constexpr int DefaultCharacterHeight = 11;
    constexpr int DefaultLineHeight = 13;

    QFont result(font.lfFaceName.empty() ? "Liberation Sans" : ToQt(font.lfFaceName));
    if (font.lfHeight > 0)
        result.setPixelSize(std::max(font.lfHeight * DefaultCharacterHeight / DefaultLineHeight, 1));
    else
        result.setPixelSize(font.lfHeight < 0 ? -font.lfHeight : DefaultCharacterHeight);
    result.setWeight(
        static_cast<QFont::Weight>(font.lfWeight > 0 ? std::min(font.lfWeight, 1000) : FW_NORMAL));
    // Without hinting a text is equally wide at every scale of the screen.
    result.setHintingPreference(QFont::PreferNoHinting);
    result.setStyleStrategy(QFont::NoSubpixelAntialias);
    return result;
}

SIZE GetTextExtent(std::u16string_view text, const LOGFONT& font) {
    if (!QCoreApplication::instance())
        return {};
    const QFontMetricsF metrics(Toolkit::ToQt(font));
    return {static_cast<LONG>(std::ceil(metrics.horizontalAdvance(Toolkit::ToQt(text)))),
            static_cast<LONG>(std::ceil(metrics.height()))};
}
