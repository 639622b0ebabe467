// What has happened, in a list that needs no clicking away.
#pragma once

#include <QListWidget>

#include <string_view>

/// The latest message is at the bottom and in view. A failure that repeats has one row, with its count and
/// its latest time, also when others come in between. The oldest rows are dropped.
class MessageList final : public QListWidget {
public:
    enum class Kind { Information, Error };

    MessageList();

    void Add(Kind kind, std::u16string_view text);

private:
    /// Removes the row of the same message, if it is to be counted there, and answers how often it had come.
    int TakeEarlier(Kind kind, const QString& message);
};
