/*
 * Maps level names to their numbers and creates the process logger on first use.
 */
#include "dtm/base/Logger.h"

#include "dtm/base/DefaultLogger.h"

#include <algorithm>
#include <iterator>
#include <memory>

LogLevel StringToLogLevel(std::u16string_view text) {
    // The order must follow the enum, because the index becomes the level: LOG_LEVEL_INFO is at
    // index 2, which gives 1 + 2 = 3.
    constexpr std::u16string_view names[] = {u"LOG_LEVEL_ERROR", u"LOG_LEVEL_WARNING", u"LOG_LEVEL_INFO",
                                             u"LOG_LEVEL_TRACE", u"LOG_LEVEL_LIBRARY_TRACE"};
    const auto name = std::ranges::find(names, text);
    return name == std::end(names) ? LOG_LEVEL_ERROR
                                   : static_cast<LogLevel>(LOG_LEVEL_ERROR + (name - std::begin(names)));
}

CLogger& GetLogger() {
    static CDefaultLogger& logger = *std::make_unique<CDefaultLogger>().release();
    return logger;
}
