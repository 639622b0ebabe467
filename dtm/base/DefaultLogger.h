// The logger that writes to a file or, without one, to standard error.
#pragma once

#include "dtm/base/Logger.h"
#include "platform/files/AppendingFile.h"
#include "platform/threads/LocalTime.h"

#include <atomic>
#include <mutex>
#include <optional>
#include <string>

/// The destination and the level of the log.
struct LogSettings {
    /// Empty for standard error.
    std::optional<std::u16string> file;
    bool truncate = false;
    int32_t level = LOG_LEVEL_WARNING;
};

class CDefaultLogger final : public CLogger {
public:
    bool IsOn(int32_t level) const override;
    bool Write(std::u16string_view text) override;
    bool Log(int32_t level, std::u16string_view text, std::u16string_view part1, std::u16string_view part2,
             std::u16string_view part3) override;
    bool Configure(std::u16string_view configuration) override;

    /// Starts logging, once; true when logging is on afterwards.
    bool Start(const LogSettings& settings);

    /// The prefix of each entry.
    static std::u16string FormatPrefix(const SYSTEMTIME& time, uint32_t threadId);

private:
    static constexpr int32_t Off = INT32_MIN;

    bool WriteEntry(const std::u16string& entry);

    /// The first level that is not written. It is read without the lock, so that a suppressed entry costs
    /// nothing.
    std::atomic<int32_t> m_end = Off;
    std::mutex m_mutex; // guards the output
    AppendingFile m_file;
};
