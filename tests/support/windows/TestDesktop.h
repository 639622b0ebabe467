// A screen for tests: the application without a display, and one active window to put things into.
#pragma once

#include "platform/windows/WindowFunctions.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// Make it the first member of a fixture, one at a time; User.h acts on it. Its destructor destroys the
/// window with all that is in it, and fails the test if exceptions were stopped that the test did not take.
class TestDesktop {
public:
    explicit TestDesktop(SIZE clientSize = {900, 700});
    TestDesktop(const TestDesktop&) = delete;
    TestDesktop& operator=(const TestDesktop&) = delete;
    ~TestDesktop();

    /// Shown and active: the parent for what is tested.
    HWND Window() const;

    /// The user switches to another program, and back.
    void Deactivate();
    void Activate();

    /// "en_GB" for one; until the end of the test.
    void SetCountry(const char* locale);

    enum class Overwrite { No, Yes };
    /// The function runs inside each save dialog from now on, and gives the name that the user types, or
    /// nothing to cancel. A dialog that refuses the name is cancelled, as is one that nobody answers.
    void AnswerSaveDialog(std::function<std::optional<std::filesystem::path>()> answer,
                          Overwrite overwrite = Overwrite::Yes);

    /// What OpenAddress handed to the desktop.
    const std::vector<std::u16string>& OpenedAddresses() const;

    /// What was logged for the exceptions that left handlers since the last call.
    std::vector<std::string> TakeStoppedExceptions();

private:
    struct State;
    std::unique_ptr<State> m_state;
};
