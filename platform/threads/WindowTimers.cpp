/*
 * Keeps timers by window and id, and makes a tick on request from the one with the earliest due
 * time.
 */
#include "platform/threads/WindowTimers.h"

#include <algorithm>

namespace {
constexpr auto Due = [](const auto& entry) { return entry.second.due; };
}

// Setting an existing pair again replaces its period and restarts it.
void WindowTimers::Set(HWND window, WPARAM id, Clock::duration period) {
    m_timers[{window, id}] = {period, Now() + period};
}

bool WindowTimers::Kill(HWND window, WPARAM id) { return m_timers.erase({window, id}) > 0; }

void WindowTimers::KillAll(HWND window) {
    std::erase_if(m_timers, [window](const auto& entry) { return entry.first.first == window; });
}

Clock::time_point WindowTimers::NextDue() const {
    return m_timers.empty() ? Clock::time_point::max() : Due(*std::ranges::min_element(m_timers, {}, Due));
}

std::optional<MSG> WindowTimers::TakeTick(Clock::time_point dueBy) {
    if (m_timers.empty())
        return {};
    auto& [key, timer] = *std::ranges::min_element(m_timers, {}, Due);
    if (timer.due > std::min(dueBy, Now()))
        return {};
    // Counted from now, so missed periods collapse into one tick: with a period of 100 ms, due at
    // 100 and taken at 350, the next is due at 450.
    timer.due = Now() + timer.period;
    return MSG{key.first, WM_TIMER, key.second, 0};
}
