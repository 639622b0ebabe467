// Log entries that carry the tag of their DTM.
#pragma once

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Logger.h"

#include <source_location>
#include <string_view>

class IDTMBaseCallback;

/// A light handle; safe on any thread. The tag is asked for only when an entry is written.
class CDTMLog {
public:
    using Place = std::source_location;
    using Text = std::u16string_view;

    explicit CDTMLog(const IDTMBaseCallback& dtm)
        : m_dtm(dtm) {}

    void Trace(Text message = {}, Text detail = {}, const Place& place = Place::current()) const {
        Write(LOG_LEVEL_LIBRARY_TRACE, message, detail, place);
    }
    void Warning(Text message, Text detail = {}, const Place& place = Place::current()) const {
        Write(LOG_LEVEL_WARNING, message, detail, place);
    }
    void Error(Text message, Text detail = {}, const Place& place = Place::current()) const {
        Write(LOG_LEVEL_ERROR, message, detail, place);
    }
    void Error(const CBaseException& error) const;
    /// Logs a failed call to the frame, with its HRESULT in decimal; true when the call succeeded.
    bool CheckFrameCall(HRESULT result, Text failure, const Place& place = Place::current()) const;

    /// Runs the body and gives its result. A failure is logged, and gives false or an empty result.
    template <class Body>
    auto Guard(Body&& body, const Place& place = Place::current()) const -> std::invoke_result_t<Body> {
        try {
            return std::forward<Body>(body)();
        } catch (...) {
            LogCaught(place);
            return std::invoke_result_t<Body>();
        }
    }

private:
    void Write(LogLevel level, Text message, Text detail, const Place& place) const;
    void LogCaught(const Place& place) const;

    const IDTMBaseCallback& m_dtm;
};
