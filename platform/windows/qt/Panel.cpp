#include "platform/windows/qt/Panel.h"

#include <QCoreApplication>
#include <QScrollBar>
#include <QWheelEvent>

namespace Toolkit {
namespace {

void SetUp(QScrollBar& bar, const QRect& place, int content, int shown) {
    bar.setGeometry(place);
    bar.setRange(0, std::max(content - shown, 0));
    bar.setPageStep(shown);
    bar.setVisible(content > shown);
}

void Reveal(QScrollBar& bar, int start, int length) {
    constexpr int Margin = 8;
    bar.setValue(std::min(std::max(bar.value(), start + length + Margin - bar.pageStep()), start - Margin));
}

} // namespace

Panel::Panel()
    : m_viewport(new QWidget(this))
    , m_sheet(new QWidget(m_viewport)) {}

QScrollBar* Panel::NewScrollBar(Qt::Orientation orientation) {
    constexpr int Step = 20;
    auto* const bar = new QScrollBar(orientation, this);
    bar->setSingleStep(Step);
    connect(bar, &QScrollBar::valueChanged, this,
            [this] { m_sheet->move(-m_horizontal->value(), -m_vertical->value()); });
    return bar;
}

void Panel::SetContentSize(QSize size) {
    if (!m_vertical) {
        m_horizontal = NewScrollBar(Qt::Horizontal);
        m_vertical = NewScrollBar(Qt::Vertical);
    }
    m_contentSize = size.expandedTo({0, 0});
    m_horizontal->setValue(0);
    m_vertical->setValue(0);
    ReportSize();
}

void Panel::Arrange() {
    QSize client = size();
    if (m_vertical) {
        const int thickness = m_vertical->sizeHint().width();
        for (int pass = 0; pass < 2; ++pass) { // the room that one bar takes may call for the other
            if (m_contentSize.height() > client.height())
                client.setWidth(std::max(width() - thickness, 0));
            if (m_contentSize.width() > client.width())
                client.setHeight(std::max(height() - thickness, 0));
        }
        SetUp(*m_horizontal, {0, client.height(), client.width(), thickness}, m_contentSize.width(),
              client.width());
        SetUp(*m_vertical, {client.width(), 0, thickness, client.height()}, m_contentSize.height(),
              client.height());
    }
    m_viewport->resize(client);
    m_sheet->resize(client.expandedTo(m_contentSize));
}

void Panel::ScrollIntoView(const Peer& window) {
    for (Peer* ancestor = window.Parent(); ancestor; ancestor = ancestor->Parent()) {
        const auto* const panel = dynamic_cast<Panel*>(ancestor);
        if (!panel || !panel->m_vertical)
            continue;
        const QPoint corner = window.Widget().mapTo(panel->m_sheet, QPoint());
        Reveal(*panel->m_horizontal, corner.x(), window.Widget().width());
        Reveal(*panel->m_vertical, corner.y(), window.Widget().height());
    }
}

void Panel::OnChildMoved() {
    // Later, once for all the children that a layout moves.
    if (!std::exchange(m_childrenMoved, true))
        QCoreApplication::postEvent(this, new QEvent(QEvent::LayoutRequest));
}

void Panel::LineUpChildren() {
    if (!std::exchange(m_childrenMoved, false))
        return;
    for (Peer* const child : Children())
        child->LineUp();
}

bool Panel::event(QEvent* event) {
    switch (event->type()) {
    case QEvent::LayoutRequest:
    case QEvent::Show:
        LineUpChildren();
        break;
    case QEvent::Resize:
        if (!HasStyle(WS_CHILD)) // the user or a layout of the frame did it
            Guarded([this] { ReportSize(); });
        break;
    case QEvent::Close:
        event->ignore();
        Guarded([this] { Send(WM_CLOSE); });
        return true;
    default:
        break;
    }
    return Canvas::event(event);
}

void Panel::wheelEvent(QWheelEvent* event) {
    const bool sideways = std::abs(event->angleDelta().x()) > std::abs(event->angleDelta().y());
    const bool isTooHigh = m_vertical && m_vertical->isVisible();
    // The ordinary wheel turns up and down, and also moves a page that is only too wide.
    QScrollBar* const bar = sideways || !isTooHigh ? m_horizontal : m_vertical;
    if (bar && bar->isVisible())
        bar->event(event);
    else
        event->ignore();
}

} // namespace Toolkit
