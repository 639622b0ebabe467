// Generates unique numbers and GUIDs.
#pragma once

#include <atomic>
#include <cstdint>
#include <string>

/// Thread-safe.
class CIdGenerator {
public:
    explicit CIdGenerator(uint32_t last = 1)
        : m_last(last) {}

    /// The next number. Never 0: after the highest it starts again at 1, with a warning in the log.
    uint32_t GetId();
    /// A new GUID, in lower case without braces.
    static std::u16string CreateGuid();

private:
    std::atomic<uint32_t> m_last;
};

/// The generator whose numbers are unique in the process.
CIdGenerator& GetIdGenerator();
