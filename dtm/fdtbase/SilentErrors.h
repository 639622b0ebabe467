// Keeps the errors of one thread from the frame.
#pragma once

#include <utility>

/// For a step that repeats what has just failed, and whose failure the frame knows of. Neither an error nor a
/// refusal that the thread tells while one exists reaches the frame; the log has it all the same. The
/// innermost decides, so one with false lets through what the frame does not know yet.
class CSilentErrors {
public:
    explicit CSilentErrors(bool silent)
        : m_before(std::exchange(s_silent, silent)) {}
    CSilentErrors(const CSilentErrors&) = delete;
    CSilentErrors& operator=(const CSilentErrors&) = delete;
    ~CSilentErrors() { s_silent = m_before; }

    static bool AreOnThisThread() { return s_silent; }

private:
    static inline thread_local bool s_silent = false;
    const bool m_before;
};
