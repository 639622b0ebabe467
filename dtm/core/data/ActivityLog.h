// What was done to the device, for the user to read.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class CCoreContext;
class CHartAccessSynchron;
class CRepository;

/// One text of rows, oldest first. A row is a date, a time, a category and an entry, each followed by
/// "|~%~|"; beyond 100 rows the oldest goes. One DTM may serve several transmitters: a row tells where those
/// of another one begin. The log lives in the repository alone, and so in the saved DTM. Safe on any thread:
/// each operation holds the repository's lock.
class CActivityLog {
public:
    CActivityLog(const CCoreContext& context, const CHartAccessSynchron& access)
        : m_context(context)
        , m_access(access) {}

    std::u16string GetText() const;
    void Clear();
    /// A row with the local date and time, about the device that the DTM works with.
    void AddRow(std::u16string_view category, std::u16string_view entry);
    void AddConfigurationRow(std::u16string_view entry) { AddRow(u"Configuration", entry); }
    /// A whole row, but for its last separator.
    void AddRow(std::u16string_view row);
    /// For what may be about a former device.
    void AddRowOf(uint64_t device, std::u16string_view category, std::u16string_view entry);

private:
    CRepository& Repository() const;
    void Write(uint64_t device, std::u16string_view row);
    void Append(std::u16string_view row);
    void Store(std::u16string_view text, int32_t rowCount);

    const CCoreContext& m_context;
    const CHartAccessSynchron& m_access;
};
