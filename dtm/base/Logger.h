// The process log, to which the whole DTM writes its diagnostics.
#pragma once

#include <cstdint>
#include <string_view>

enum LogLevel : int32_t {
    LOG_LEVEL_ERROR = 1,
    LOG_LEVEL_WARNING = 2,
    LOG_LEVEL_INFO = 3,
    LOG_LEVEL_TRACE = 4,
    LOG_LEVEL_LIBRARY_TRACE = 5,
};

/// Parses the exact name of a level; any other text is LOG_LEVEL_ERROR.
LogLevel StringToLogLevel(std::u16string_view text);

/// Any thread may log; entries never interleave. Nothing is written before Configure.
class CLogger {
public:
    /// Whether an entry of the level would be written: ask before building a text that only the log needs.
    virtual bool IsOn(int32_t level) const = 0;
    /// Writes the text whatever the level; false when the logger is not configured.
    virtual bool Write(std::u16string_view text) = 0;
    /// Writes one entry when the level is at most the configured one; false when nothing was written. Never
    /// throws.
    virtual bool Log(int32_t level, std::u16string_view text, std::u16string_view part1,
                     std::u16string_view part2, std::u16string_view part3) = 0;
    /// Takes a `Configuration` element, once; true when logging is on afterwards.
    virtual bool Configure(std::u16string_view configuration) = 0;
    virtual ~CLogger() = default;
};

/// The logger of the process. It is never destroyed, because threads may still log during static destruction.
CLogger& GetLogger();
