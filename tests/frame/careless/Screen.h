// What the user finds in the frame's window and in the control that is in front.
#pragma once

#include "frame/window/FrameWindow.h"
#include "platform/windows/controls/TreeView.h"

#include <QPushButton>

#include <stdexcept>

/// Keeps nothing, since any step may replace what is shown. What is not there is null or empty.
class Screen {
public:
    explicit Screen(FrameWindow& window)
        : m_window(window) {}

    // The frame

    template <class Widget>
    Widget& Named(const QString& name) const {
        for (Widget* const widget : m_window.findChildren<Widget*>())
            if (widget->accessibleName() == name)
                return *widget;
        throw std::runtime_error("The window has no " + name.toStdString());
    }
    QPushButton& FrameButton(const QString& label) const;
    /// Of the control; -1 when it is not open.
    int TabOf(Host::Application application) const;
    /// Without their times.
    QStringList Messages() const;

    // The control in front

    /// The visible ones, in tab order.
    std::vector<HWND> Windows(WindowClass kind) const;
    /// The same for the active page.
    std::vector<HWND> OnPage(WindowClass kind) const;
    /// The one of the action area, or else of the page.
    HWND Button(std::u16string_view label) const;
    /// Also while it is hidden.
    CTreeViewCtrl Tree() const;
    bool IsTreeLocked() const;
    /// From top to bottom.
    std::vector<HTREEITEM> TreeItems() const;
    HWND Page() const;
    /// Visible, and neither it nor a window around it is disabled.
    static bool IsUsable(HWND window);

    /// All that can be read in the widget and below it, tooltips included.
    static QStringList TextsIn(const QWidget& widget);

private:
    FrameWindow& m_window;
};
