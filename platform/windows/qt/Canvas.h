// The base of the windows that are painted by us or by their handlers.
#pragma once

#include "platform/windows/qt/Peer.h"

#include <optional>

namespace Toolkit {

/// Paint and mouse events become messages; those that no handler takes come to Paint and OnMouse.
class Canvas : public QWidget, public Peer {
public:
    Canvas()
        : Peer(static_cast<QWidget&>(*this)) {}

    void SetBackground(const QColor& color);

protected:
    virtual void Paint(QPainter&) {}
    virtual void OnMouse(UINT /*message*/, QPoint) {}

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    LRESULT DefaultProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    std::optional<QColor> m_background;
    QPainter* m_painter = nullptr; // while it is being painted
};

} // namespace Toolkit
