// A plain window: a dialog, a top-level window, or the site of a hosted component.
#pragma once

#include "platform/windows/HostedComponent.h"
#include "platform/windows/qt/Canvas.h"

class QScrollBar;

namespace Toolkit {

/// Its children lie on a sheet that moves behind a viewport. The toolkit's own scroll area would not do: it
/// lays itself out only once it is shown, and pages measure themselves while they are hidden.
class Panel final : public Canvas {
public:
    Panel();
    /// It is still a window when a widget of the frame, which it was put into, is being deleted.
    ~Panel() override { Destroy(); }

    QSize ClientSize() const override { return m_viewport->size(); }
    QWidget& Container() override { return *m_sheet; }

    void SetContentSize(QSize size);
    QSize ContentSize() const { return m_contentSize; }
    QPoint ScrollOffset() const { return -m_sheet->pos(); }
    /// Has every panel around the window scroll as far as needed to show it.
    static void ScrollIntoView(const Peer& window);

    const std::shared_ptr<IHostedComponent>& Component() const { return m_component; }
    void SetComponent(std::shared_ptr<IHostedComponent> component) { m_component = std::move(component); }

private:
    void Arrange() override;
    void OnChildMoved() override;
    void OnDestroyed() override { m_component.reset(); }
    bool event(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

    QScrollBar* NewScrollBar(Qt::Orientation orientation);
    void LineUpChildren();

    QWidget* const m_viewport;
    QWidget* const m_sheet;
    QScrollBar* m_horizontal = nullptr; // both are made with the first content size
    QScrollBar* m_vertical = nullptr;
    QSize m_contentSize{0, 0};
    bool m_childrenMoved = false;
    std::shared_ptr<IHostedComponent> m_component;
};

} // namespace Toolkit
