// What was done to the device, for the user to read.
#pragma once

#include <string>
#include <string_view>

class CCoreContext;
class CRepository;

/// One text of rows, oldest first. A row is a date, a time, a category and an entry, each followed by
/// "|~%~|"; beyond 100 rows the oldest goes. The log lives in the repository alone, and so in the saved DTM.
/// Safe on any thread: each operation holds the repository's lock.
class CActivityLog {
public:
    explicit CActivityLog(const CCoreContext& context)
        : m_context(context) {}

    std::u16string GetText() const;
    void Clear();
    /// A row with the local date and time.
    void AddRow(std::u16string_view category, std::u16string_view entry);
    void AddConfigurationRow(std::u16string_view entry) { AddRow(u"Configuration", entry); }
    /// A whole row, but for its last separator.
    void AddRow(std::u16string_view row);

private:
    CRepository& Repository() const;
    void Store(std::u16string_view text, int32_t rowCount);

    const CCoreContext& m_context;
};
