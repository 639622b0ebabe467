#include "dtm/base/DefaultLogger.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <cstdio>
#include <unistd.h>

namespace {
/// The operating system's thread id, which debuggers and process lists show too.
uint32_t ThreadId() {
    thread_local const auto id = static_cast<uint32_t>(gettid());
    return id;
}

/// A number from 1 to 5, or a name.
int32_t ReadLevel(std::u16string_view text) {
    try {
        if (const uint8_t level = CConversions::to_byte(text);
            level >= LOG_LEVEL_ERROR && level <= LOG_LEVEL_LIBRARY_TRACE)
            return level;
    } catch (const std::exception&) {
        // Not a number, so it is the name of a level.
    }
    return StringToLogLevel(text);
}

LogSettings ReadSettings(std::u16string_view configuration) {
    const auto document = CreateXMLLoader()->LoadFromString(configuration);
    LogSettings settings;
    const IXMLDOMNode element = document.selectSingleNode(u"//Configuration");
    if (!element)
        return settings;
    settings.file = element.getAttribute(u"outFile");
    settings.truncate = element.getAttribute(u"truncate") == u"1";
    if (const auto level = element.getAttribute(u"logLevel"))
        settings.level = ReadLevel(*level);
    return settings;
}
} // namespace

std::u16string CDefaultLogger::FormatPrefix(const SYSTEMTIME& time, uint32_t threadId) {
    return FormatText(u"[%04u-%02u-%02u %2u:%02u:%02u.%03u] [TID=%u] ",
                      {time.wYear, time.wMonth, time.wDay, time.wHour, time.wMinute, time.wSecond,
                       time.wMilliseconds, threadId});
}

bool CDefaultLogger::IsOn(int32_t level) const { return level < m_end.load(std::memory_order_relaxed); }

bool CDefaultLogger::Write(std::u16string_view text) {
    return m_end != Off && WriteEntry(std::u16string(text) + u'\n');
}

bool CDefaultLogger::Log(int32_t level, std::u16string_view text, std::u16string_view part1,
                         std::u16string_view part2, std::u16string_view part3) {
    if (!IsOn(level))
        return false;
    try {
        std::u16string entry = u"Level: " + CConversions::int_to_string(level);
        if (!text.empty())
            entry.append(u", ").append(text);
        for (const auto line : {std::u16string_view(), part1, part2, part3})
            entry.append(line).append(u"\n");
        return WriteEntry(entry);
    } catch (const std::exception&) {
        return false; // the caller is usually handling another failure already
    }
}

bool CDefaultLogger::Start(const LogSettings& settings) {
    const std::lock_guard lock(m_mutex);
    if (m_end != Off)
        return true;
    if (settings.file && !m_file.Open(*settings.file, settings.truncate))
        return false;
    m_end = settings.level + 1;
    return true;
}

bool CDefaultLogger::WriteEntry(const std::u16string& entry) {
    const std::string text = ToUtf8(entry);
    const std::lock_guard lock(m_mutex);
    const std::string line = ToUtf8(FormatPrefix(GetLocalTime(), ThreadId())) + text;
    if (m_file.IsOpen())
        return m_file.Append(line);
    return std::fwrite(line.data(), 1, line.size(), stderr) == line.size();
}

bool CDefaultLogger::Configure(std::u16string_view configuration) {
    LogErrors([&] {
        if (m_end == Off)
            Start(ReadSettings(configuration));
    });
    return m_end != Off;
}
