// Exception handling for the whole DTM: the order of the catch handlers is written once, here.
//
// A public service method or an entry point wraps its body in one of these templates:
//   PassOnErrors      lets the error go up to the caller,
//   ReportAndRethrow  reports it (to the user, to a log) and then lets it go up,
//   LogErrors         logs it and returns normally,
//   KeepError         returns it, so that the method can decide afterwards.
// LogError writes an error that was kept or is being reported to the process log.
#pragma once

#include "dtm/base/BaseException.h"

#include <type_traits>
#include <utility>

/// A caught exception in two forms: the error to pass upwards, and the three texts of its log entry.
struct CaughtError {
    CBaseException error;
    std::u16string place;
    std::u16string message;
    std::u16string detail;

    void Log(std::u16string_view text = {}) const;
};

/// Converts the exception that is being handled. Call it inside a catch block only.
CaughtError DescribeCaught(const std::source_location& place);

/// Writes the error's trail, message and description to the process log at error level, under `text`.
void LogError(const CBaseException& error, std::u16string_view text = {});

/// Runs the body; a failure is rethrown as a CBaseException with this place in front of its trail.
template <class Body>
auto PassOnErrors(Body&& body, const std::source_location& place = std::source_location::current())
    -> std::invoke_result_t<Body> {
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        throw DescribeCaught(place).error;
    }
}

/// Like PassOnErrors, but calls `report(CBaseException&)` first, which may also add to the description.
template <class Body, class Report>
auto ReportAndRethrow(Body&& body, Report&& report,
                      const std::source_location& place = std::source_location::current())
    -> std::invoke_result_t<Body> {
    CBaseException error;
    try {
        return std::forward<Body>(body)();
    } catch (...) {
        error = DescribeCaught(place).error;
    }
    // Outside the handler: reporting may show a dialog and pump messages.
    std::forward<Report>(report)(error);
    throw CBaseException(std::move(error));
}

/// Runs the body; a failure is logged at error level, under `text`, and `neutral` is returned.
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

/// Runs the body and returns its error, with this place in front of the trail. IsSet is false on success.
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
