#include "tests/support/windows/User.h"

#include "platform/threads/Wait.h"
#include "platform/windows/controls/ToolBar.h"
#include "platform/windows/qt/Embedding.h"
#include "platform/windows/qt/Keys.h"
#include "platform/windows/qt/Panel.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QApplication>
#include <QCalendarWidget>
#include <QClipboard>
#include <QComboBox>
#include <QTest>
#include <QTextDocumentFragment>
#include <QToolTip>
#include <QWindow>

#include <gtest/gtest.h>

using namespace Toolkit;

namespace User {
namespace {

/// A place on the screen.
struct Spot {
    QWidget* top = nullptr; // null for a dead window
    QPoint point;           // in the top-level widget

    QWindow* Window() const { return top->windowHandle(); }
    QPoint OnScreen() const { return top->mapToGlobal(point); }
    QWidget* Topmost() const { return top->childAt(point) ? top->childAt(point) : top; }
};

Spot SpotIn(const QWidget& widget, QPoint point) {
    return {widget.window(), widget.mapTo(widget.window(), point)};
}

Spot SpotIn(HWND window, std::optional<POINT> point) {
    Settle();
    const Peer* const peer = Peer::Find(window);
    if (!peer) {
        ADD_FAILURE() << "The user reaches for a window that does not exist";
        return {};
    }
    const QWidget& widget = peer->Widget();
    if (point)
        return SpotIn(widget, ToQt(*point));
    Panel::ScrollIntoView(*peer);
    QPoint middle = widget.rect().center();
    if (const auto* const button = qobject_cast<const QAbstractButton*>(&widget);
        button && button->isCheckable())
        middle.setX(button->isRightToLeft() ? widget.width() - 7 : 7);
    return SpotIn(widget, middle);
}

void Mouse(QTest::MouseAction action, const Spot& spot, Qt::MouseButton button = Qt::LeftButton) {
    if (spot.top)
        QTest::mouseEvent(action, spot.Window(), button, {}, spot.point);
}

/// Between press and release the queue runs, as it does under a real finger.
void ClickAt(const Spot& spot, Qt::MouseButton button = Qt::LeftButton) {
    const QPointer<QWidget> top = spot.top;
    Mouse(QTest::MouseMove, spot, Qt::NoButton);
    Mouse(QTest::MousePress, spot, button);
    Settle();
    if (top)
        Mouse(QTest::MouseRelease, spot, button);
    Settle();
}

POINT Middle(const RECT& rect) { return FromQt(ToQt(rect).center()); }

void Key(QEvent::Type type, int key, Qt::KeyboardModifiers modifiers, const QString& text,
         bool repeat = false) {
    if (QWindow* const window = QGuiApplication::focusWindow())
        QTest::simulateEvent(window, type == QEvent::KeyPress, key, modifiers, text, repeat);
    else
        ADD_FAILURE() << "The user types, but no window is active";
}

void Stroke(UINT virtualKey, Modifier modifier, int repeats) {
    Settle();
    const auto* const known = std::ranges::find(Keys, virtualKey, &KeyPair::virtualKey);
    int key = known == std::end(Keys) ? static_cast<int>(virtualKey) : known->key;
    Qt::KeyboardModifiers modifiers;
    QString text;
    if (virtualKey == VK_BACK || virtualKey == VK_RETURN || virtualKey == VK_SPACE || known == std::end(Keys))
        text = QChar(virtualKey).toLower();
    if (modifier == Modifier::Shift) {
        modifiers = Qt::ShiftModifier;
        key = key == Qt::Key_Tab ? Qt::Key_Backtab : key;
        text = text.toUpper();
    } else if (modifier == Modifier::Control) {
        modifiers = Qt::ControlModifier;
        text = known == std::end(Keys) ? QString(QChar(virtualKey & 0x1F)) : QString();
    }
    Key(QEvent::KeyPress, key, modifiers, text);
    for (int i = 0; i < repeats; ++i) {
        Key(QEvent::KeyRelease, key, modifiers, text, true);
        Key(QEvent::KeyPress, key, modifiers, text, true);
    }
    Settle();
    Key(QEvent::KeyRelease, key, modifiers, text);
    Settle();
}

void CloseToolTip() {
    for (QWidget* const widget : QApplication::topLevelWidgets()) {
        if (widget->windowType() == Qt::ToolTip)
            delete widget;
    }
}

void ForEachVisible(HWND parent, const std::function<void(HWND)>& visit) {
    for (const HWND child : Children(parent)) {
        if (IsWindowVisible(child)) {
            visit(child);
            ForEachVisible(child, visit);
        }
    }
}

void RestMouse(HWND window, std::optional<POINT> point) {
    CloseToolTip();
    if (const Spot spot = SpotIn(window, point); spot.top) {
        QHelpEvent event(QEvent::ToolTip, spot.Topmost()->mapFrom(spot.top, spot.point), spot.OnScreen());
        QCoreApplication::sendEvent(spot.Topmost(), &event);
    }
}

} // namespace

void Settle() {
    for (int round = 0; round < 3; ++round) // a message may ask for a layout, and that for painting
        PumpMessages();
}

void Click(HWND window, std::optional<POINT> point) { ClickAt(SpotIn(window, point)); }

void DoubleClick(HWND window, std::optional<POINT> point) {
    Mouse(QTest::MouseDClick, SpotIn(window, point));
    Settle();
}

void RightClick(HWND window, std::optional<POINT> point) { ClickAt(SpotIn(window, point), Qt::RightButton); }

void Drag(HWND window, POINT from, POINT to) {
    const Spot end = SpotIn(window, to);
    Mouse(QTest::MousePress, SpotIn(window, from));
    Mouse(QTest::MouseMove, end, Qt::NoButton);
    Mouse(QTest::MouseRelease, end);
    Settle();
}

void MoveMouse(HWND window, std::optional<POINT> point) {
    Mouse(QTest::MouseMove, SpotIn(window, point), Qt::NoButton);
    Settle();
}

void TurnWheel(HWND window, int notches) {
    const Spot spot = SpotIn(window, {});
    if (!spot.top)
        return;
    QWheelEvent event(spot.point, spot.OnScreen(), {}, {0, -notches * QWheelEvent::DefaultDeltasPerStep}, {},
                      {}, Qt::NoScrollPhase, false);
    QSpontaneKeyEvent::setSpontaneous(&event);
    qApp->notify(spot.Window(), &event);
    Settle();
}

void ClickTreeItem(HWND tree, HTREEITEM item) {
    CTreeViewCtrl(tree).EnsureVisible(item);
    Settle();
    Click(tree, Middle(CTreeViewCtrl(tree).GetItemRect(item)));
}

void ClickToolBarButton(HWND toolBar, int command) {
    const RECT rect = CToolBarCtrl(toolBar).GetButtonRect(command);
    ASSERT_FALSE(rect.IsEmpty()) << "The toolbar has no button " << command;
    Click(toolBar, Middle(rect));
}

void Choose(HWND comboBox, int index) {
    const QPointer box = qobject_cast<QComboBox*>(WidgetOf(comboBox));
    ASSERT_TRUE(box) << "No combo box";
    Spot arrow = SpotIn(comboBox, {});
    arrow.point.rx() += box->width() / 2 - 8;
    ClickAt(arrow);
    if (!box || !box->view()->isVisible())
        return;
    QAbstractItemView& list = *box->view();
    const QModelIndex entry = list.model()->index(index, 0);
    ASSERT_TRUE(entry.isValid()) << "The list has no entry " << index;
    list.scrollTo(entry);
    ClickAt(SpotIn(*list.viewport(), list.visualRect(entry).center()));
}

void OpenCalendar(HWND picker) { User::Click(picker, POINT{GetClientRect(picker).right - 8, 12}); }

void PickDate(HWND picker, int year, int month, int day) {
    OpenCalendar(picker);
    auto* const calendar = qobject_cast<QCalendarWidget*>(QApplication::activePopupWidget());
    if (!calendar)
        return;
    calendar->setCurrentPage(year, month);
    const auto& days = *calendar->findChild<QAbstractItemView*>("qt_calendar_calendarview");
    bool inMonth = false; // the first row begins with the end of the month before
    for (int row = 1; row < days.model()->rowCount(); ++row) {
        for (int column = days.model()->columnCount() - 7; column < days.model()->columnCount(); ++column) {
            const QModelIndex cell = days.model()->index(row, column);
            inMonth = inMonth || cell.data().toInt() == 1;
            if (inMonth && cell.data().toInt() == day)
                return ClickAt(SpotIn(*days.viewport(), days.visualRect(cell).center()));
        }
    }
    ADD_FAILURE() << "The calendar has no day " << day;
}

void Type(std::u16string_view text) {
    Settle();
    for (const QChar character : ToQt(text)) {
        if (character == '\n') {
            Press(VK_RETURN);
            continue;
        }
        Key(QEvent::KeyPress, character.toUpper().unicode(), {}, character);
        Key(QEvent::KeyRelease, character.toUpper().unicode(), {}, character);
    }
    Settle();
}

void Press(UINT key, Modifier modifier) { Stroke(key, modifier, 0); }

void Hold(UINT key, int repeats) { Stroke(key, Modifier::None, repeats); }

void Paste(std::u16string_view text) {
    QApplication::clipboard()->setText(ToQt(text));
    Press('V', Modifier::Control);
}

void Replace(HWND edit, std::u16string_view text) {
    Click(edit);
    Press('A', Modifier::Control);
    if (text.empty())
        Press(VK_DELETE);
    Type(text);
}

HWND WindowAt(HWND window, std::optional<POINT> point) {
    const Spot spot = SpotIn(window, point);
    const Peer* const peer = spot.top ? Peer::Of(spot.Topmost()) : nullptr;
    return peer ? peer->Hwnd() : nullptr;
}

bool IsBalloonAt(HWND window) {
    RestMouse(window, {});
    const bool shaped = std::ranges::any_of(QApplication::topLevelWidgets(), [](const QWidget* widget) {
        return widget->windowType() == Qt::ToolTip && widget->isVisible() && !widget->mask().isEmpty();
    });
    CloseToolTip();
    return shaped;
}

std::u16string ToolTipAt(HWND window, std::optional<POINT> point) {
    RestMouse(window, point);
    const QString shown = QTextDocumentFragment::fromHtml(QToolTip::text().remove("<br>")).toPlainText();
    CloseToolTip();
    return FromQt(shown);
}

std::u16string NameOf(HWND field) { return FromQt(WidgetOf(field)->accessibleName()); }

std::vector<HWND> Children(HWND parent, std::optional<WindowClass> kind) {
    std::vector<HWND> children;
    if (const Peer* const peer = Peer::Find(parent)) {
        for (const Peer* const child : peer->Children()) {
            if (!kind || child->Class() == kind)
                children.push_back(child->Hwnd());
        }
    }
    return children;
}

HWND FindByText(HWND parent, std::u16string_view text) {
    HWND found = nullptr;
    ForEachVisible(parent, [&](HWND window) {
        if (!found && GetWindowText(window) == text)
            found = window;
    });
    return found;
}

std::vector<std::u16string> VisibleTexts(HWND parent) {
    std::vector<std::u16string> texts;
    ForEachVisible(parent, [&](HWND window) {
        if (!GetWindowText(window).empty())
            texts.push_back(GetWindowText(window));
    });
    return texts;
}

COLORREF PixelAt(HWND window, POINT point) {
    const Spot spot = SpotIn(window, point);
    return spot.top ? FromQt(spot.top->grab({spot.point, QSize(1, 1)}).toImage().pixelColor(0, 0)) : 0;
}

bool SavePicture(HWND window, const std::filesystem::path& file) {
    const Spot corner = SpotIn(window, POINT{});
    return corner.top && corner.top->grab({corner.point, WidgetOf(window)->size()})
                             .save(QFile::decodeName(file.c_str()), "PNG");
}

} // namespace User
