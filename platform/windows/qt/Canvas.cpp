/*
 * Turns the toolkit's paint and mouse events into messages for a window. Send offers them to the
 * handlers, and DefaultProc gives the rest to Paint or OnMouse. During paintEvent, m_painter lets
 * this default handling draw with the same painter as the handlers.
 */
#include "platform/windows/qt/Canvas.h"

#include "platform/windows/drawing/DeviceContext.h"
#include "platform/windows/qt/InputRouter.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScopedValueRollback>

namespace Toolkit {

void Canvas::SetBackground(const QColor& color) {
    m_background = color;
    update();
}

bool Canvas::event(QEvent* event) {
    switch (event->type()) {
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick: {
        const auto& mouse = static_cast<QMouseEvent&>(*event);
        const QPoint point = mouse.position().toPoint();
        if (const UINT message = MouseMessageOf(mouse); message != WM_NULL && isEnabled())
            Guarded([&] { Send(message, 0, MAKELPARAM(point.x(), point.y())); });
        // Also when disabled or without a message, so that the event does not go on to the parent
        // widget.
        event->accept();
        return true;
    }
    default:
        return QWidget::event(event);
    }
}

void Canvas::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    // Null again on return, so a paint message sent at another time draws nothing in DefaultProc.
    const QScopedValueRollback painting(m_painter, &painter);
    CDeviceContext context(painter);
    Guarded([&] {
        // The background comes first, as WM_PAINT draws over it. ContextOf reads the address back;
        // it is valid only during these calls.
        Send(WM_ERASEBKGND, std::bit_cast<WPARAM>(&context));
        Send(WM_PAINT, std::bit_cast<WPARAM>(&context));
    });
}

LRESULT Canvas::DefaultProc(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_ERASEBKGND && m_painter && m_background)
        m_painter->fillRect(rect(), *m_background);
    else if (message == WM_PAINT && m_painter)
        Paint(*m_painter);
    else if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        OnMouse(message, ToQt(PointOf(lParam)));
    return Peer::DefaultProc(message, wParam, lParam);
}

} // namespace Toolkit
