// Keeps a file for one running program.
#pragma once

#include <string_view>

/// Locks a file beside the one that it protects, since that one is replaced with each writing. The system
/// ends the lock with the process, however that ends; the empty file stays.
class FileLock {
public:
    FileLock() = default;
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;
    ~FileLock();

    /// False when another program holds the lock. Where no lock can be made, nothing can be written either,
    /// or the file system has no locks: that counts as success.
    bool Acquire(std::u16string_view path);

private:
    int m_file = -1;
};
