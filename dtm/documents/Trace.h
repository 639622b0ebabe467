// Entries for the most detailed level of the log.
#pragma once

#include "dtm/base/Logger.h"
#include "dtm/base/SourceLocation.h"

/// Names the caller, and costs next to nothing while that level is off.
inline void LogTrace(std::u16string_view message = {},
                     const std::source_location& place = std::source_location::current()) {
    if (GetLogger().IsOn(LOG_LEVEL_LIBRARY_TRACE))
        GetLogger().Log(LOG_LEVEL_LIBRARY_TRACE, {}, FormatSourceLocation(place), message, {});
}
