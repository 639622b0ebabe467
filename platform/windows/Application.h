// The toolkit behind all visible windows, and its event loop.
#pragma once

#include <memory>

/// A program that shows windows has exactly one, on its main thread. It sets the look and joins the toolkit's
/// loop to the thread's message queue. Its destructor destroys the windows that are left.
class CApplication {
public:
    CApplication(int& argc, char** argv);
    CApplication(const CApplication&) = delete;
    CApplication& operator=(const CApplication&) = delete;
    ~CApplication();

    /// Dispatches input, calls, messages and timers until PostQuitMessage; answers its exit code.
    int Run();

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};
