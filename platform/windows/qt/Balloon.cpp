/*
 * Gives the toolkit's visible tooltip a rounded body and a stem, using a mask on its label and a
 * child widget that draws the edge. Apply makes room with margins, then sets the mask and adds the
 * Outline. Remove finds the label as the outline's parent and undoes both, so it must run before
 * Apply shapes the same label again.
 */
#include "platform/windows/qt/Balloon.h"

#include <QApplication>
#include <QLabel>
#include <QPainter>
#include <QPainterPath>
#include <QPointer>
#include <QToolTip>

#include <algorithm>

namespace Toolkit::Balloon {
namespace {

constexpr int Radius = 6;
constexpr int Stem = 10;

/// Lies over the tip's label and draws the edge of its shape.
class Outline final : public QWidget {
public:
    Outline(QLabel& label, const QPainterPath& shape)
        : QWidget(&label)
        , m_shape(shape) {
        setGeometry(label.rect());
        show();
    }

private:
    void paintEvent(QPaintEvent* /*event*/) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.strokePath(m_shape, QPen(QToolTip::palette().mid(), 3)); // the mask cuts off the outer half
    }

    QPainterPath m_shape;
};

// Becomes null by itself when the label, its parent, is deleted, so Remove does not touch a dead
// label.
QPointer<Outline> outline;

QLabel* ShownTip() {
    for (QWidget* const widget : QApplication::topLevelWidgets())
        if (widget->windowType() == Qt::ToolTip && widget->isVisible())
            return qobject_cast<QLabel*>(widget);
    return nullptr;
}

// Resizes the label so that the text keeps its area: 100 x 20 with margins of 3, and 13 at the
// stem, becomes 106 x 36.
void SetMargins(QLabel& label, const QMargins& margins) {
    const QSize text = label.size().shrunkBy(label.contentsMargins());
    label.setContentsMargins(margins);
    label.resize(text.grownBy(margins));
}

} // namespace

void Apply(QPoint screenPoint) {
    QLabel* const label = ShownTip();
    if (!label)
        return;
    const bool belowPoint = label->y() >= screenPoint.y();
    const QMargins forStem(0, belowPoint ? Stem : 0, 0, belowPoint ? 0 : Stem);
    SetMargins(*label, forStem + Radius / 2);

    const QRectF body = label->rect().marginsRemoved(forStem);
    // Keeps the stem off the round corners: in a label 100 wide, 95 becomes 84 and the stem ends
    // at 94. The inner max keeps the upper bound from falling below the lower one, which
    // std::clamp does not allow.
    const double x =
        std::clamp(screenPoint.x() - label->x(), Radius, std::max(label->width() - Radius - Stem, Radius));
    // One pixel inside the body, so that the two shapes overlap and unite into one outline.
    const double base = belowPoint ? body.top() + 1 : body.bottom() - 1;
    QPainterPath shape;
    shape.addRoundedRect(body, Radius, Radius);
    QPainterPath stem;
    stem.addPolygon(
        QPolygonF({{x, base}, {x, belowPoint ? 0.0 : label->height()}, {x + Stem, base}, {x, base}}));
    shape = shape.united(stem);

    label->setMask(shape.toFillPolygon().toPolygon());
    outline = new Outline(*label, shape);
}

void Remove() {
    if (!outline)
        return;
    auto& label = static_cast<QLabel&>(*outline->parentWidget());
    delete outline;
    label.clearMask();
    SetMargins(label, {});
}

} // namespace Toolkit::Balloon
