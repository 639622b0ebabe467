// What has happened, in a list that needs no clicking away.
#pragma once

#include <QListWidget>

#include <string>

/// The latest message is at the bottom and in view. One that repeats is counted; the oldest are dropped.
class MessageList final : public QListWidget {
public:
    enum class Kind { Information, Error };

    MessageList();

    void Add(Kind kind, std::u16string_view text);

private:
    std::u16string m_latest;
    int m_repeats = 0;
};
