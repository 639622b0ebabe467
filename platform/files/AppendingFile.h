// A file that only grows, such as a log.
#pragma once

#include <string_view>

/// Other processes may read, and write at its end, while it is open: each text arrives whole.
class AppendingFile {
public:
    AppendingFile() = default;
    AppendingFile(const AppendingFile&) = delete;
    AppendingFile& operator=(const AppendingFile&) = delete;
    ~AppendingFile();

    /// Creates the file when there is none. Once opened it stays so; false when it could not be opened.
    bool Open(std::u16string_view path, bool truncate);
    bool IsOpen() const { return m_file >= 0; }
    /// The text is with the operating system when this returns true.
    bool Append(std::string_view text);

private:
    int m_file = -1;
};
