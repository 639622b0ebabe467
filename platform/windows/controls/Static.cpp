/*
 * Paints a text, an icon or bitmap, a vertical line or a frame in one class, chosen by the type
 * bits of the window style. Only the three text types keep a window text, and only texts and icons
 * are moved by LineUp to the middle of a field beside them. SS_NOTIFY decides whether the control
 * gets mouse input at all, so clicks and the look of a link depend on it.
 */
#include "platform/windows/controls/Static.h"

#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Pictures.h"

#include <QEvent>
#include <QPainter>

namespace Toolkit {
namespace {

constexpr QSize IconSize(16, 16);

class Static final : public Canvas {
public:
    const CImage& Image() const { return m_image; }

    CImage SetImage(const CImage& image) {
        // The same image again causes no repaint, which spares flicker when a caller sets it
        // repeatedly.
        if (image != m_image)
            update();
        return std::exchange(m_image, image);
    }

    void ShowAsLink() {
        m_isLink = true;
        update();
        setCursor(Qt::PointingHandCursor);
        // Without this style the mouse passes through the control, and there would be neither a
        // click nor the hand cursor nor the underline.
        SetStyleBits(SS_NOTIFY, true);
    }

    void SetText(const QString& text) override {
        // The other types ignore a text.
        if (ShowsText())
            Canvas::SetText(text);
    }

    /// Finds the field on its line, and moves so that their middles are level.
    void LineUp() override {
        constexpr int LargestGap = 40;
        if (!ShowsText() && Type() != SS_ICON)
            return;
        const QRect own = Place();
        const int lineHeight = ShowsText() ? GetTextExtent({}, Font()).cy : IconSize.height();
        std::optional<int> best;
        for (const Peer* const sibling : Parent()->Children()) {
            if (!sibling->IsField())
                continue;
            const QRect field = sibling->Place();
            // The free space between the two, whichever is on the left; it is negative where they
            // overlap horizontally, which also counts as near.
            const int gap = std::max(field.left() - own.right(), own.left() - field.right());
            // How far to move down. For a field at 50 that is 23 high, a line of 13 and a text at
            // 53, the line should start at 50 + 11 / 2 = 55, so the shift is 2.
            const int shift = field.top() + (field.height() - lineHeight + 1) / 2 - own.top();
            // A text that is further off is a note, unless it starts at the height of a tall field.
            const int largestShift = ShowsText() && own.top() != field.top() ? 6 : 10;
            // The smallest shift wins, up or down; of two equal ones, that of the later sibling.
            if (gap <= LargestGap && std::abs(shift) <= std::abs(best.value_or(largestShift)))
                best = shift;
        }
        // Without a suitable field the shift is 0, which also takes back an earlier one.
        SetShift(best.value_or(0));
    }

private:
    DWORD Type() const { return Style() & SS_TYPEMASK; }
    // Left, centred and right texts have the lowest type values, 0 to 2.
    bool ShowsText() const { return Type() <= SS_RIGHT; }

    void ApplyStyle() override { setAttribute(Qt::WA_TransparentForMouseEvents, !HasStyle(SS_NOTIFY)); }

    QSize FitSize(QSize wanted) const override { return Type() == SS_ICON ? IconSize : wanted; }

    void OnMouse(UINT message, QPoint point) override {
        // Releasing the button outside the control cancels the click.
        if (message == WM_LBUTTONUP && rect().contains(point))
            Command(STN_CLICKED);
    }

    bool event(QEvent* event) override {
        // Only a link looks different under the mouse, so only a link is repainted.
        if (m_isLink && (event->type() == QEvent::Enter || event->type() == QEvent::Leave))
            update();
        return Canvas::event(event);
    }

    void Paint(QPainter& painter) override {
        if (ShowsText()) {
            PaintText(painter);
        } else if (Type() == SS_ETCHEDVERT) {
            painter.fillRect(0, 0, 1, height(), ToQColor(COLOR_BTNSHADOW));
        } else if (Type() == SS_BLACKFRAME) {
            // Cutting the inside out of the clip region leaves a ring one pixel wide for the fill
            // below. A frame 100 wide and 2 high has no inside and is filled whole.
            if (const QRect inside = rect().adjusted(1, 1, -1, -1); inside.isValid()) // else it is a line
                painter.setClipRegion(QRegion(rect()) - inside);
            painter.fillRect(rect(), palette().color(QPalette::Dark));
        } else {
            DrawImage(painter, m_image, rect());
        }
    }

    void PaintText(QPainter& painter) {
        QFont shown = font();
        shown.setUnderline(m_isLink && underMouse());
        painter.setFont(shown);
        constexpr COLORREF DarkBlue = 0xC00000;
        // A disabled link takes the ordinary text colour of the palette.
        painter.setPen(m_isLink && isEnabled() ? ToQColor(DarkBlue) : palette().color(QPalette::WindowText));

        int flags = Qt::AlignTop | Qt::TextExpandTabs;
        if (Type() == SS_RIGHT || (ExStyle() & WS_EX_RIGHT))
            flags |= Qt::AlignRight;
        else if (Type() == SS_CENTER)
            flags |= Qt::AlignHCenter;
        QString text = Text().remove('\r');
        // A text with an ellipsis stays on one line. Any other wraps once the control is higher
        // than one and a half lines: with a font 16 high, a height of 30 wraps (60 > 48) and one
        // of 23 does not (46 < 48).
        if (HasStyle(SS_ENDELLIPSIS))
            text = painter.fontMetrics().elidedText(text, Qt::ElideRight, width());
        else if (2 * height() > 3 * painter.fontMetrics().height())
            flags |= Qt::TextWordWrap;
        painter.drawText(rect(), flags, text);
    }

    CImage m_image;
    bool m_isLink = false;
};

} // namespace

Peer* NewStatic() { return new Static; }

} // namespace Toolkit

using namespace Toolkit;

HICON CStatic::SetIcon(const HICON& icon) const {
    return Ask<Static>(Handle(), [&](Static& control) { return control.SetImage(icon); });
}

void CStatic::SetBitmap(const HBITMAP& bitmap) const {
    if (auto* const control = Find<Static>(Handle())) {
        control->SetImage(bitmap);
        // The image is set first, so that the control already has it when the new size makes it
        // paint.
        control->Resize(ToQt(bitmap.Size()));
    }
}

CImage CStatic::GetImage() const {
    return Ask<Static>(Handle(), [](Static& control) { return control.Image(); });
}

void CStatic::ShowAsLink() const {
    if (auto* const control = Find<Static>(Handle()))
        control->ShowAsLink();
}
