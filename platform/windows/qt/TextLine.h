// The line that a text or a number is typed into.
#pragma once

#include <QLineEdit>
#include <QMouseEvent>

namespace Toolkit {

/// A double click selects what stands between blanks. The toolkit takes 400.0000 for two words, and whoever
/// types 5 over one of them gets 400.5.
class TextLine : public QLineEdit {
protected:
    void mousePressEvent(QMouseEvent* event) override {
        QLineEdit::mousePressEvent(event);
        m_selectedByClicks =
            hasSelectedText() && event->modifiers() == Qt::NoModifier; // the third selects all
    }

    void mouseDoubleClickEvent(QMouseEvent* event) override {
        m_selectedByClicks = true;
        QLineEdit::mouseDoubleClickEvent(event);
        if (!hasSelectedText())
            return;
        const auto start = text().lastIndexOf(u' ', selectionStart()) + 1;
        const auto end = text().indexOf(u' ', selectionEnd());
        setSelection(static_cast<int>(start), static_cast<int>((end < 0 ? text().size() : end) - start));
    }

    /// A hand that trembles before it lets go would take the selection back.
    void mouseMoveEvent(QMouseEvent* event) override {
        if (!m_selectedByClicks)
            QLineEdit::mouseMoveEvent(event);
    }

private:
    bool m_selectedByClicks = false;
};

} // namespace Toolkit
