#include "platform/windows/qt/Look.h"

#include "platform/windows/qt/Conversions.h"

#include <QApplication>
#include <QPainter>
#include <QProxyStyle>
#include <QStyleOption>
#include <QToolTip>
#include <QWidget>

namespace Toolkit {
namespace {

class Style final : public QProxyStyle {
public:
    Style()
        : QProxyStyle("Fusion") {}

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* answer) const override {
        // A list drops down below its field instead of covering it.
        return hint == SH_ComboBox_Popup ? 0 : QProxyStyle::styleHint(hint, option, widget, answer);
    }

    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
                           const QWidget* widget) const override {
        constexpr int RowHeight = 20;
        const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
        return type == CT_ItemViewItem ? size.expandedTo({0, RowHeight}) : size;
    }

    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget) const override {
        if (element == PE_IndicatorBranch && widget && widget->property(TreeLinesProperty).toBool() &&
            !(option->state & State_Children))
            DrawTreeLines(*option, *painter);
        QProxyStyle::drawPrimitive(element, option, painter, widget);
    }

private:
    static void DrawTreeLines(const QStyleOption& option, QPainter& painter) {
        const QRect& cell = option.rect;
        const QPoint middle = cell.center();
        const QColor color = ToQColor(COLOR_BTNSHADOW);
        if (option.state & State_Sibling)
            painter.fillRect(middle.x(), cell.top(), 1, cell.height(), color);
        if (option.state & State_Item) {
            painter.fillRect(QRect(QPoint(middle.x(), cell.top()), middle), color);
            painter.fillRect(middle.x(), middle.y(), cell.right() - middle.x(), 1, color);
        }
    }
};

QPalette LightPalette() {
    constexpr QColor Button(0xF0, 0xF2, 0xF5);
    constexpr QColor DisabledText(0x7A, 0x82, 0x8C);
    QPalette palette(Button, ToQColor(COLOR_BTNFACE));
    palette.setColor(QPalette::Base, ToQColor(COLOR_WINDOW));
    palette.setColor(QPalette::Disabled, QPalette::Base, ReadOnlyBackground);
    palette.setColor(QPalette::Highlight, ToQColor(COLOR_ACTIVECAPTION));
    palette.setColor(QPalette::HighlightedText, ToQColor(COLOR_CAPTIONTEXT));
    palette.setColor(QPalette::Disabled, QPalette::Highlight, DisabledText);
    palette.setColor(QPalette::ToolTipBase, ToQColor(COLOR_WINDOW));
    for (const auto role :
         {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::ToolTipText}) {
        palette.setColor(role, ToQColor(COLOR_WINDOWTEXT));
        palette.setColor(QPalette::Disabled, role, DisabledText);
    }
    return palette;
}

} // namespace

void ApplyLook() {
    QApplication::setStyle(new Style);
    QApplication::setPalette(LightPalette());
    QApplication::setFont(ToQt(LOGFONT{}));
    QToolTip::setPalette(LightPalette());
    QToolTip::setFont(ToQt(LOGFONT{}));
}

} // namespace Toolkit
