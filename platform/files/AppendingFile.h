// A file that only grows, such as a log.
#pragma once

#include <string_view>

/// Other processes may read it and append to it while it is open; each text is written in one piece.
class AppendingFile {
public:
    AppendingFile() = default;
    AppendingFile(const AppendingFile&) = delete;
    AppendingFile& operator=(const AppendingFile&) = delete;
    ~AppendingFile();

    /// Creates the file if it does not exist. It then stays open. False when it could not be opened.
    bool Open(std::u16string_view path, bool truncate);
    bool IsOpen() const { return m_file >= 0; }
    /// When this returns true, the text has been handed to the operating system.
    bool Append(std::string_view text);

private:
    int m_file = -1;
};
