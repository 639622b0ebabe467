// How a user interface stops an exception: it writes it to the debugger output and goes on.
//
// The DTM's log is out of a control's reach. Wrap what must not let an exception out (an entry from COM, a
// step of a shutdown, one page among many) in Guarded. Nobody spells out handlers.
#pragma once

#include <source_location>
#include <type_traits>
#include <utility>

/// Writes the exception in flight and the place to the debugger output. Call it inside a catch block only.
void LogCaught(const std::source_location& place) noexcept;

/// Runs the body; a failure is logged and the neutral result is given.
template <class Result, class Body>
    requires std::is_same_v<std::invoke_result_t<Body>, Result>
Result Guarded(Result neutral, Body&& body,
               const std::source_location& place = std::source_location::current()) {
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        LogCaught(place);
        return neutral;
    }
}

/// The same for a body without a result; true when it ran to its end.
template <class Body>
    requires std::is_void_v<std::invoke_result_t<Body>>
bool Guarded(Body&& body, const std::source_location& place = std::source_location::current()) {
    try {
        std::forward<Body>(body)();
        return true;
    } catch (...) {
        LogCaught(place);
        return false;
    }
}

/// For a conversion whose failure is an ordinary answer, such as "this text is no number": gives the fallback
/// and logs nothing.
template <class Result, class Body>
Result ValueOr(Result fallback, Body&& body) {
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        return fallback;
    }
}
