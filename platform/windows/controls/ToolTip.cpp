/*
 * Shows tooltips through Qt and lets message hooks supply those of whole windows.
 * AskHooksForToolTip sets rest, sends a made-up mouse move through the hooks and reports whether
 * one of them answered. A hook that relays the message to RelayEvent gets the tip shown at the
 * point in rest. Outside such a question rest is null and relayed messages show nothing.
 */
#include "platform/windows/controls/ToolTip.h"

#include "platform/windows/qt/Balloon.h"
#include "platform/windows/qt/InputRouter.h"
#include "platform/windows/qt/Peer.h"
#include "platform/windows/qt/ToolTips.h"

#include <QScopedValueRollback>
#include <QTextLayout>
#include <QToolTip>

namespace Toolkit {
namespace {

constexpr int MaxTipWidth = 300;

struct Rest {
    QPoint screenPoint;
    bool answered = false;
};
Rest* rest = nullptr; // while the hooks are being asked

/// One paragraph as markup. It is broken here because the toolkit would choose a width of its own.
QString Wrapped(const QString& paragraph) {
    QTextLayout layout(paragraph, QToolTip::font());
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    layout.setTextOption(option);
    QStringList lines;
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(MaxTipWidth);
        // Escaped only after cutting, because the line positions count characters of the plain
        // text.
        lines << paragraph.mid(line.textStart(), line.textLength()).toHtmlEscaped();
    }
    layout.endLayout();
    return lines.join("<br>");
}

} // namespace

void ShowToolTip(const QString& text, QPoint screenPoint, QWidget& widget, const QRect& part) {
    if (text.isEmpty())
        return QToolTip::hideText();
    QStringList paragraphs;
    // Without the carriage returns, a "\r\n" breaks the line just as "\n" does.
    for (const QString& paragraph : QString(text).remove('\r').split('\n'))
        paragraphs << Wrapped(paragraph);
    // With white-space:pre the toolkit keeps the breaks made here and adds none.
    QToolTip::showText(screenPoint, "<p style='white-space:pre'>" + paragraphs.join('\n') + "</p>", &widget,
                       part);
    Balloon::Remove();
}

bool AskHooksForToolTip(Peer& window, QPoint screenPoint) {
    Rest now{screenPoint};
    // Restores the former pointer on leaving, so rest never points to a local that is gone.
    const QScopedValueRollback asking(rest, &now);
    const QPoint point = window.Widget().mapFromGlobal(screenPoint);
    MSG message{window.Hwnd(), WM_MOUSEMOVE, 0, MAKELPARAM(point.x(), point.y())};
    RunHooks(message);
    return now.answered;
}

} // namespace Toolkit

using namespace Toolkit;

void CToolTipCtrl::SetToolTip(HWND window, std::u16string_view text) {
    if (text.empty())
        m_tips.erase(window);
    else if (IsWindow(window))
        m_tips[window] = text;
}

void CToolTipCtrl::RelayEvent(const MSG& message) const {
    const Peer* const window = Peer::Find(message.hwnd);
    const auto tip = m_tips.find(message.hwnd);
    if (!rest || !window || tip == m_tips.end())
        return;
    ShowToolTip(ToQt(tip->second), rest->screenPoint, window->Widget(), window->Widget().rect());
    // Has to follow ShowToolTip, which ends by removing the balloon.
    if (m_style == ToolTipStyle::Balloon)
        Balloon::Apply(rest->screenPoint);
    rest->answered = true;
}
