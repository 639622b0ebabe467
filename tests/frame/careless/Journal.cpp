#include "tests/frame/careless/Journal.h"

#include <gtest/gtest.h>

#include <csignal>
#include <unistd.h>

extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*callback)());

namespace {

constexpr size_t LinesKept = 60;
/// Of real time; a step on held time takes milliseconds.
constexpr unsigned SecondsForAStep = 120;
constexpr int FatalSignals[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};

/// Kept ready, since a signal handler cannot put it together.
std::string report;
struct sigaction formerActions[NSIG];

void PrintReport() { std::ignore = write(STDERR_FILENO, report.data(), report.size()); }

/// The signal comes again on return, and goes to the sanitizer or ends the program.
void OnFatalSignal(int signal) {
    PrintReport();
    sigaction(signal, &formerActions[signal], nullptr);
}

void OnWatchdog(int) {
    constexpr std::string_view hang = "The last step does not end.\n";
    std::ignore = write(STDERR_FILENO, hang.data(), hang.size());
    std::abort();
}

} // namespace

Journal::Journal(uint32_t seed, int steps)
    : m_heading("The last steps of CARELESS=" + std::to_string(seed) + ",1," + std::to_string(steps) + "\n") {
    struct sigaction action = {};
    action.sa_handler = OnFatalSignal;
    for (const int signal : FatalSignals)
        sigaction(signal, &action, &formerActions[signal]);
    std::signal(SIGALRM, OnWatchdog);
    if (__sanitizer_set_death_callback)
        __sanitizer_set_death_callback(PrintReport);
    report = m_heading;
    alarm(SecondsForAStep);
}

Journal::~Journal() {
    alarm(0);
    for (const int signal : FatalSignals)
        sigaction(signal, &formerActions[signal], nullptr);
    if (testing::Test::HasFailure() || std::uncaught_exceptions() > 0)
        PrintReport();
    report.clear();
}

void Journal::BeginStep() {
    ++m_step;
    m_stepIsEmpty = true;
    alarm(SecondsForAStep);
}

void Journal::Note(const std::string& what) {
    m_stepIsEmpty = false;
    m_lines.push_back(std::to_string(m_step) + ": " + what + "\n");
    if (std::getenv("CARELESS_TRACE"))
        std::fputs(m_lines.back().c_str(), stderr);
    if (m_lines.size() > LinesKept)
        m_lines.pop_front();
    report = m_heading;
    for (const std::string& line : m_lines)
        report += line;
}
