// The order in which the DTM tells exceptions apart, written once.
//
// A public service method or an entry point wraps its body in one of the three templates: PassOnErrors for a
// method that lets errors go up, LogErrors for one that must not, KeepError for one that decides afterwards.
// Nobody spells out the handlers.
#pragma once

#include "dtm/base/BaseException.h"

#include <type_traits>
#include <utility>

/// The exception in flight, in its two forms: what passes upwards, and the three texts that a log entry
/// shows.
struct CaughtError {
    CBaseException error;
    std::u16string place;
    std::u16string message;
    std::u16string detail;

    void Log(std::u16string_view text = {}) const;
};

/// Call it inside a catch block only.
CaughtError DescribeCaught(const std::source_location& place);

/// Runs the body; a failure goes on as a CBaseException with this place in front of its trail.
template <class Body>
auto PassOnErrors(Body&& body, const std::source_location& place = std::source_location::current())
    -> std::invoke_result_t<Body> {
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        throw DescribeCaught(place).error;
    }
}

/// Runs the body; a failure is logged at level 1, under `text`, and the neutral result is given.
template <class Result, class Body>
    requires std::is_same_v<std::invoke_result_t<Body>, Result>
Result LogErrors(Result neutral, Body&& body, std::u16string_view text = {},
                 const std::source_location& place = std::source_location::current()) {
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        DescribeCaught(place).Log(text);
        return neutral;
    }
}

/// The same for a body without a result.
template <class Body>
    requires std::is_void_v<std::invoke_result_t<Body>>
void LogErrors(Body&& body, std::u16string_view text = {},
               const std::source_location& place = std::source_location::current()) {
    try {
        std::forward<Body>(body)();
    } catch (...) {
        DescribeCaught(place).Log(text);
    }
}

/// Runs the body and gives its failure, with this place in front of the trail; IsSet tells whether there was
/// one.
template <class Body>
[[nodiscard]] CBaseException KeepError(Body&& body,
                                       const std::source_location& place = std::source_location::current()) {
    try {
        std::forward<Body>(body)();
        return {};
    } catch (...) {
        return DescribeCaught(place).error;
    }
}
