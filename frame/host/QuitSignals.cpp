#include "frame/host/QuitSignals.h"

#include <atomic>
#include <cerrno>
#include <csignal>

#include <sys/eventfd.h>

namespace Host {
namespace {

constexpr int Signals[] = {SIGINT, SIGTERM, SIGHUP};

std::atomic<int> descriptor = -1;
std::atomic<bool> requested = false;

/// Runs in the middle of anything, so it may do little more than this.
void RequestQuit(int received) {
    const int error = errno;
    // A terminal that closes sends SIGHUP twice, the end of a session sends it with a SIGTERM.
    if (received != SIGHUP)
        std::signal(received, SIG_DFL);
    requested = true;
    eventfd_write(descriptor, 1);
    errno = error;
}

} // namespace

void CatchQuitSignals() {
    descriptor = eventfd(0, EFD_CLOEXEC);
    for (const int signal : Signals)
        if (std::signal(signal, RequestQuit) == SIG_IGN)
            std::signal(signal, SIG_IGN);
    // Ctrl+C also ends whoever reads the output, such as tee, and the program has yet to save.
    std::signal(SIGPIPE, [](int) {});
}

bool IsQuitRequested() { return requested; }

int QuitDescriptor() { return descriptor; }

} // namespace Host
