// Mutual exclusion inside the process.
#pragma once

#include <mutex>

/// Re-entrant for the thread that holds it.
class CriticalSection {
public:
    CriticalSection() = default;
    CriticalSection(const CriticalSection&) = delete;
    CriticalSection& operator=(const CriticalSection&) = delete;

    void Enter() { m_mutex.lock(); }
    void Leave() { m_mutex.unlock(); }

private:
    std::recursive_mutex m_mutex;
};

/// Holds a critical section for a scope, or until Unlock.
class CAutoLock {
public:
    explicit CAutoLock(CriticalSection& section)
        : m_section(&section) {
        m_section->Enter();
    }
    CAutoLock(const CAutoLock&) = delete;
    CAutoLock& operator=(const CAutoLock&) = delete;
    ~CAutoLock() { Unlock(); }

    void Unlock() {
        if (m_section)
            m_section->Leave();
        m_section = nullptr;
    }

private:
    CriticalSection* m_section;
};
