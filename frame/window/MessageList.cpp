#include "frame/window/MessageList.h"

#include <QTime>

namespace {
constexpr int MostMessages = 500;
constexpr QColor ErrorColor(0xC6, 0x28, 0x28);
} // namespace

MessageList::MessageList() {
    setAccessibleName("Messages");
    setWordWrap(true);
    setTextElideMode(Qt::ElideNone);
    setResizeMode(Adjust);
    setSpacing(3);
    setSelectionMode(NoSelection);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void MessageList::Add(Kind kind, std::u16string_view text) {
    QString line = QTime::currentTime().toString("HH:mm:ss") + "  " + QStringView(text).toString();
    if (count() > 0 && text == m_latest) {
        item(count() - 1)->setText(line + QString(" (%1 times)").arg(++m_repeats));
    } else {
        m_latest = text;
        m_repeats = 1;
        addItem(line);
        if (kind == Kind::Error)
            item(count() - 1)->setForeground(ErrorColor);
        if (count() > MostMessages)
            delete takeItem(0);
    }
    scrollToBottom();
}
