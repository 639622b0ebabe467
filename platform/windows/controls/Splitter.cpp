/*
 * Keeps two child windows beside each other and stores the division as the left pane's share of
 * the width, from which positions in pixels are worked out when needed. Arrange places the grip
 * and the panes from that share, and runs after each change of a pane, the position or the mode.
 * Dragging moves only a translucent outline; the release passes its position to SetPosition, which
 * changes the share. In single pane mode the share stays untouched, so both panes return in their
 * old proportion.
 */
#include "platform/windows/controls/Splitter.h"

#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Kinds.h"

#include <QGuiApplication>
#include <QPainter>

#include <algorithm>
#include <array>
#include <cmath>

namespace Toolkit {
namespace {

constexpr int BarWidth = 5;

// Guards each use of a number as an index of m_panes; SPLIT_PANE_NONE is not a pane.
bool IsPane(int pane) { return pane == SPLIT_PANE_LEFT || pane == SPLIT_PANE_RIGHT; }

class Splitter final : public Canvas {
public:
    Splitter()
        : m_grip(new QWidget(this))
        , m_outline(new QWidget(this)) {
        m_grip->setCursor(Qt::SplitHCursor);
        QPalette colors;
        QColor translucent = ToQColor(COLOR_ACTIVECAPTION);
        translucent.setAlpha(128);
        colors.setColor(QPalette::Window, translucent);
        m_outline->setPalette(colors);
        m_outline->setAutoFillBackground(true);
        // The outline lies under the pointer during a drag and must not take the mouse messages
        // that move it.
        m_outline->setAttribute(Qt::WA_TransparentForMouseEvents);
        m_outline->hide();
    }

    HWND Pane(int pane) const { return IsPane(pane) ? m_panes[pane] : nullptr; }

    bool SetPane(int pane, HWND window) {
        if (!IsPane(pane))
            return false;
        m_panes[pane] = window;
        Arrange();
        return true;
    }

    // In a window 405 wide the panes share 400 pixels, and a share of 0.25 gives 100.
    int Position() const { return static_cast<int>(std::lround(m_share * Room())); }

    void SetPosition(int position) {
        // A negative position means the middle, and one past the end gives the left pane all the
        // room. While the window has no width there is nothing to divide by, so a position set
        // then also becomes the middle: size the window first.
        m_share = position < 0 || Room() == 0 ? 0.5 : std::min(1.0 * position / Room(), 1.0);
        Arrange();
    }

    int SinglePane() const { return m_singlePane; }

    void SetSinglePane(int pane) {
        if (!IsPane(pane) && pane != SPLIT_PANE_NONE)
            return;
        m_singlePane = pane;
        for (const int each : {SPLIT_PANE_LEFT, SPLIT_PANE_RIGHT})
            ShowWindow(m_panes[each], pane == SPLIT_PANE_NONE || pane == each ? SW_SHOW : SW_HIDE);
        Arrange();
    }

private:
    /// The width that the panes share.
    int Room() const { return std::max(width() - BarWidth, 0); }
    // With a client edge, one pixel at the top and at the bottom is kept free for the lines that
    // Paint draws.
    int Edge() const { return ExStyle() & WS_EX_CLIENTEDGE ? 1 : 0; }
    QRect Strip(int left, int stripWidth) const { return {left, Edge(), stripWidth, height() - 2 * Edge()}; }

    void Arrange() override {
        // With a single pane the grip has no width, so it contains no point and no drag can start.
        m_grip->setGeometry(Strip(Position(), IsPane(m_singlePane) ? 0 : BarWidth));
        update();
        if (IsPane(m_singlePane))
            return MoveWindow(m_panes[m_singlePane], FromQt(Strip(0, width())));
        MoveWindow(m_panes[SPLIT_PANE_LEFT], FromQt(Strip(0, Position())));
        // The three strips fill the window exactly: at a width of 405 and a position of 100, the
        // bar covers 100 to 104 and the right pane gets 300 pixels from 105.
        MoveWindow(m_panes[SPLIT_PANE_RIGHT], FromQt(Strip(Position() + BarWidth, Room() - Position())));
    }

    void Paint(QPainter& painter) override {
        const QColor line = ToQColor(COLOR_BTNSHADOW);
        painter.fillRect(0, 0, width(), Edge(), line);
        painter.fillRect(0, height() - Edge(), width(), Edge(), line);
        if (!IsPane(m_singlePane))
            painter.fillRect(Strip(Position(), 1), line);
    }

    void OnMouse(UINT message, QPoint point) override {
        // Remembers where in the bar it was grabbed, so that it does not jump to the pointer:
        // grabbed at 102 with the bar at 100, the offset is 2, and a pointer at 152 means position
        // 150.
        if (message == WM_LBUTTONDOWN && m_grip->geometry().contains(point))
            m_grabbedAt = point.x() - Position();
        if (!m_grabbedAt)
            return;
        const int position = std::clamp(point.x() - *m_grabbedAt, 0, Room());
        // Not by the message alone: a wait may have dropped the release.
        const bool held = QGuiApplication::mouseButtons().testFlag(Qt::LeftButton);
        m_outline->setGeometry(Strip(position, BarWidth));
        m_outline->setVisible(held);
        m_outline->raise();
        // A drag also ends at the first message that finds the button up. If that is not the
        // release itself, the outline vanishes and the panes stay as they were.
        if (!held)
            m_grabbedAt.reset();
        if (message == WM_LBUTTONUP)
            SetPosition(position);
    }

    LRESULT DefaultProc(UINT message, WPARAM wParam, LPARAM lParam) override {
        // The children's notifications are meant for the window around the splitter, and its
        // answer goes back to them.
        if ((message == WM_COMMAND || message == WM_NOTIFY) && Parent())
            return Parent()->Send(message, wParam, lParam);
        return Canvas::DefaultProc(message, wParam, lParam);
    }

    QWidget* const m_grip; // gives the bar its cursor
    QWidget* const m_outline;
    std::array<HWND, 2> m_panes{};
    // A share and not pixels, so that repeated resizing adds up no rounding errors.
    double m_share = 0.5; // of the left pane
    int m_singlePane = SPLIT_PANE_NONE;
    std::optional<int> m_grabbedAt; // where in the bar, while it is dragged
};

} // namespace

Peer* NewSplitter() { return new Splitter; }

} // namespace Toolkit

using namespace Toolkit;

bool CSplitterWindow::SetSplitterPane(int pane, HWND window) const {
    return Ask<Splitter>(Handle(), [&](Splitter& splitter) { return splitter.SetPane(pane, window); });
}

HWND CSplitterWindow::GetSplitterPane(int pane) const {
    return Ask<Splitter>(Handle(), [pane](Splitter& splitter) { return splitter.Pane(pane); });
}

void CSplitterWindow::SetSplitterPos(int position) const {
    if (auto* const splitter = Find<Splitter>(Handle()))
        splitter->SetPosition(position);
}

int CSplitterWindow::GetSplitterPos() const { return Ask<Splitter>(Handle(), &Splitter::Position); }

void CSplitterWindow::SetSinglePaneMode(int pane) const {
    if (auto* const splitter = Find<Splitter>(Handle()))
        splitter->SetSinglePane(pane);
}

int CSplitterWindow::GetSinglePaneMode() const {
    // The fallback is spelled out because 0 would mean the left pane.
    return Ask<Splitter>(Handle(), &Splitter::SinglePane, SPLIT_PANE_NONE);
}
