// The count of what keeps a module in use.
#pragma once

#include <atomic>
#include <cstdint>

/// One count for as long as it lives. Each module has a count of its own, because it exports nothing but its
/// entry points.
class ModuleLock {
public:
    ModuleLock() { Lock(); }
    ModuleLock(const ModuleLock&) = delete;
    ModuleLock& operator=(const ModuleLock&) = delete;
    ~ModuleLock() { Unlock(); }

    static void Lock() { ++s_count; }
    static void Unlock() { --s_count; }
    static bool IsLocked() { return s_count > 0; }

private:
    static inline std::atomic<int32_t> s_count = 0;
};
