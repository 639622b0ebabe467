/*
 * Paints a bar of parts, each with a text, an icon and a tip, and shows the tip of the part under
 * the mouse. The parts are plain data that the functions of CStatusBarCtrl read and write through
 * Get and Set, which check the number of the part. PartRect works out the place of a part from the
 * right edges, and painting, tips and repainting all rely on it.
 */
#include "platform/windows/controls/StatusBar.h"

#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Look.h"
#include "platform/windows/qt/Pictures.h"
#include "platform/windows/qt/ToolTips.h"

#include <QHelpEvent>
#include <QPainter>

namespace Toolkit {
namespace {

class StatusBar final : public Canvas {
public:
    struct Part {
        // Negative: the part reaches to the right end of the bar and grows with it.
        int rightEdge = -1;
        std::u16string text = {};
        std::u16string tip = {};
        HICON icon = {};
    };

    // One part from the start, so that a text can be set without SetParts.
    std::vector<Part> parts{1};

    bool Has(int index) const { return index >= 0 && index < std::ssize(parts); }

    QRect PartRect(int index) const {
        if (!Has(index))
            return {};
        // A part starts where the one before ends, plus the gap. With the edges 100 and -1 in a
        // bar 300 wide, the second goes from 100 + PartGap to 300.
        const int left = index == 0 ? 0 : parts[index - 1].rightEdge + CStatusBarCtrl::PartGap;
        const int right = parts[index].rightEdge < 0 ? width() : parts[index].rightEdge;
        // The topmost pixel belongs to the line along the bar.
        return {left, 1, right - left, height() - 1};
    }

private:
    int InitialHeight(int) const override { return 23; }

    void Paint(QPainter& painter) override {
        constexpr int Padding = 4;
        constexpr int IconSide = 16;
        const QColor line = ToQColor(COLOR_BTNSHADOW);
        painter.fillRect(rect(), BarBackground);
        painter.fillRect(0, 0, width(), 1, line);
        for (int i = 0; Has(i); ++i) {
            const QRect place = PartRect(i);
            // The separator stands just right of the part, in the gap, and the last part has none.
            if (Has(i + 1))
                painter.fillRect(place.right() + 1, place.top() + Padding, 1, place.height() - 2 * Padding,
                                 line);
            QRect room = place.adjusted(Padding, 0, -Padding, 0);
            if (parts[i].icon) {
                // Centres the icon: a bar 23 high leaves 22 for the part, so the icon starts (22 -
                // 16) / 2 = 3 pixels below its top, at 4.
                const int top = room.top() + (room.height() - IconSide) / 2;
                DrawImage(painter, parts[i].icon, {room.left(), top, IconSide, IconSide});
                // The text begins 16 + 4 = 20 pixels further right, and is shortened to what is
                // left.
                room.adjust(IconSide + Padding, 0, 0, 0);
            }
            painter.drawText(room, int{Qt::AlignVCenter} | Qt::TextSingleLine,
                             fontMetrics().elidedText(ToQt(parts[i].text), Qt::ElideRight, room.width()));
        }
    }

    bool event(QEvent* event) override {
        if (event->type() != QEvent::ToolTip)
            return Canvas::event(event);
        const auto& help = static_cast<QHelpEvent&>(*event);
        for (int i = 0; Has(i); ++i) {
            // Parts do not share a pixel, so at most one matches; over a gap no tip is shown.
            if (PartRect(i).contains(help.pos()))
                ShowToolTip(ToQt(parts[i].tip), help.globalPos(), *this, PartRect(i));
        }
        return true;
    }
};

// The member pointer picks the field, so one function serves texts, tips and icons. A part that
// does not exist gives an empty value.
template <class Value>
Value Get(HWND window, int part, Value StatusBar::Part::*member) {
    return Ask<StatusBar>(window,
                          [&](StatusBar& bar) { return bar.Has(part) ? bar.parts[part].*member : Value(); });
}

// The value has a type of its own, so that a string view can be assigned to a string, which copies
// the characters. Only the part concerned is repainted, and a part that does not exist is ignored.
template <class Value, class Given>
void Set(HWND window, int part, Value StatusBar::Part::*member, const Given& value) {
    if (auto* const bar = Find<StatusBar>(window); bar && bar->Has(part)) {
        bar->parts[part].*member = value;
        bar->update(bar->PartRect(part));
    }
}

} // namespace

Peer* NewStatusBar() { return new StatusBar; }

} // namespace Toolkit

using namespace Toolkit;
using Part = StatusBar::Part;

void CStatusBarCtrl::SetParts(std::span<const int> rightEdges) const {
    if (auto* const bar = Find<StatusBar>(Handle())) {
        // Parts that remain keep their text, tip and icon, surplus ones lose them, and new ones
        // start empty. After an empty list there is no part, and setting a text does nothing.
        bar->parts.resize(rightEdges.size());
        for (size_t i = 0; i < rightEdges.size(); ++i)
            bar->parts[i].rightEdge = rightEdges[i];
        // The whole bar, because moving one edge also moves the part after it.
        bar->update();
    }
}

void CStatusBarCtrl::SetText(int part, std::u16string_view text) const {
    Set(Handle(), part, &Part::text, text);
}
std::u16string CStatusBarCtrl::GetText(int part) const { return Get(Handle(), part, &Part::text); }
void CStatusBarCtrl::SetTipText(int part, std::u16string_view text) const {
    Set(Handle(), part, &Part::tip, text);
}
std::u16string CStatusBarCtrl::GetTipText(int part) const { return Get(Handle(), part, &Part::tip); }
void CStatusBarCtrl::SetIcon(int part, const HICON& icon) const { Set(Handle(), part, &Part::icon, icon); }
HICON CStatusBarCtrl::GetIcon(int part) const { return Get(Handle(), part, &Part::icon); }
