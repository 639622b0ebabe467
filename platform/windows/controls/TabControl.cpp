/*
 * Puts a Qt tab bar along one side of a canvas and paints a frame around the rest. The CTabCtrl
 * methods at the end look the control up by its window handle and pass the call on. A new current
 * tab is reported as TCN_SELCHANGE unless the program caused it, which m_setByProgram records for
 * the length of the call. A changed style or a new tab leads to Arrange, which places the bar and
 * computes the frame that Paint draws later.
 */
#include "platform/windows/controls/TabControl.h"

#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Kinds.h"

#include <QPainter>
#include <QScopedValueRollback>
#include <QTabBar>

namespace Toolkit {
namespace {

class TabControl final : public Canvas {
public:
    TabControl()
        : m_tabs(new QTabBar(this)) {
        m_tabs->setExpanding(false);
        m_tabs->setDrawBase(false);
        m_tabs->setFocusPolicy(Qt::ClickFocus);
        setFocusProxy(m_tabs);
        connect(m_tabs, &QTabBar::currentChanged, this, [this] {
            NMHDR header = Header(TCN_SELCHANGE);
            if (!m_setByProgram)
                Guarded([&] { Notify(header); });
        });
    }

    const QTabBar& Tabs() const { return *m_tabs; }
    bool IsBackdrop() const override { return true; }

    int Add(const QString& text) {
        // Qt makes the first tab current as it is added and emits currentChanged; the flag keeps
        // that from being reported as the user's choice.
        const QScopedValueRollback byProgram(m_setByProgram, true);
        const int index = m_tabs->addTab(text);
        Arrange();
        return index;
    }

    void Select(int index) {
        // The signal comes from within setCurrentIndex, so the flag is needed only until this call
        // returns.
        const QScopedValueRollback byProgram(m_setByProgram, true);
        m_tabs->setCurrentIndex(index);
    }

private:
    bool IsOnFarSide() const { return HasStyle(TCS_BOTTOM); } // the same bit as TCS_RIGHT

    void ApplyStyle() override {
        if (HasStyle(TCS_VERTICAL))
            m_tabs->setShape(IsOnFarSide() ? QTabBar::RoundedEast : QTabBar::RoundedWest);
        else
            m_tabs->setShape(IsOnFarSide() ? QTabBar::RoundedSouth : QTabBar::RoundedNorth);
        Arrange();
    }

    void Arrange() override {
        const QSize strip = m_tabs->sizeHint();
        m_frame = rect();
        if (HasStyle(TCS_VERTICAL)) {
            m_tabs->setGeometry(IsOnFarSide() ? width() - strip.width() : 0, 0, strip.width(), height());
            // The frame overlaps the strip by one pixel, so that the two share an edge. In a
            // control 200 wide with a strip of 30 on the left, the frame is 171 wide and starts at
            // 29.
            m_frame.setWidth(width() - strip.width() + 1);
            m_frame.moveLeft(IsOnFarSide() ? 0 : strip.width() - 1);
        } else {
            m_tabs->setGeometry(0, IsOnFarSide() ? height() - strip.height() : 0, width(), strip.height());
            m_frame.setHeight(height() - strip.height() + 1);
            m_frame.moveTop(IsOnFarSide() ? 0 : strip.height() - 1);
        }
        update();
    }

    void Paint(QPainter& painter) override {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(ToQColor(COLOR_BTNSHADOW));
        // Moved in by half a pixel, the pen runs through the middles of the outermost pixels; on
        // their borders antialiasing would smear it over two.
        painter.drawRect(QRectF(m_frame).adjusted(0.5, 0.5, -0.5, -0.5));
    }

    QTabBar* const m_tabs;
    QRect m_frame;
    bool m_setByProgram = false;
};

} // namespace

Peer* NewTabControl() { return new TabControl; }

} // namespace Toolkit

using namespace Toolkit;

int CTabCtrl::AddItem(std::u16string_view text) const {
    return Ask<TabControl>(
        Handle(), [text](TabControl& control) { return control.Add(ToQt(text)); }, -1);
}

int CTabCtrl::GetCurSel() const {
    return Ask<TabControl>(
        Handle(), [](TabControl& control) { return control.Tabs().currentIndex(); }, -1);
}

void CTabCtrl::SetCurSel(int index) const {
    if (auto* const control = Find<TabControl>(Handle()))
        control->Select(index);
}

RECT CTabCtrl::GetItemRect(int index) const {
    return Ask<TabControl>(Handle(), [index](TabControl& control) {
        // tabRect counts from the corner of the bar, which is not that of the control when the
        // tabs are at the right or bottom.
        return FromQt(control.Tabs().tabRect(index).translated(control.Tabs().pos()));
    });
}

int CTabCtrl::GetRowCount() const {
    return Ask<TabControl>(Handle(), [](TabControl& control) { return std::min(control.Tabs().count(), 1); });
}
