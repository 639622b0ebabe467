/*
 * Forwards the device model's entries to the process log. Both logging methods, the constructor
 * and the destructor go through one local function, which translates the severity and adds the
 * mark.
 */
#include "dtm/DeviceModel/common/DeviceModelLogger.h"

#include "dtm/base/Logger.h"

namespace {
int32_t ToLogLevel(int32_t severity) {
    switch (severity) {
    case IDeviceModelLogger::Error:
        return LOG_LEVEL_ERROR;
    case IDeviceModelLogger::Warning:
        return LOG_LEVEL_WARNING;
    case IDeviceModelLogger::Information:
        return LOG_LEVEL_INFO;
    // Trace lands here, as does a number outside the enumeration: callers pass a plain integer, so
    // 7 is logged at trace level.
    default:
        return LOG_LEVEL_TRACE;
    }
}

void Write(int32_t severity, std::u16string_view caption, std::u16string_view message) {
    GetLogger().Log(ToLogLevel(severity), u">>DeviceModel<<", {}, caption, message);
}
} // namespace

CDeviceModelLogger::CDeviceModelLogger() { Write(Information, u"Device Model Logger created.", {}); }

CDeviceModelLogger::~CDeviceModelLogger() { Write(Information, u"Device Model Logger terminated.", {}); }

void CDeviceModelLogger::Log(int32_t severity, std::u16string_view caption, std::u16string_view message) {
    Write(severity, caption, message);
}

void CDeviceModelLogger::LogInfo(std::u16string_view caption, std::u16string_view message) {
    Write(Information, caption, message);
}
