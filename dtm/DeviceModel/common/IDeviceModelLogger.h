// The log that the objects of the device model write to.
#pragma once

#include <cstdint>
#include <string_view>

class IDeviceModelLogger {
public:
    enum Severity : int32_t { Error = 0, Warning = 1, Information = 2, Trace = 3 };

    virtual ~IDeviceModelLogger() = default;
    virtual void Log(int32_t severity, std::u16string_view caption, std::u16string_view message) = 0;
    virtual void LogInfo(std::u16string_view caption, std::u16string_view message = {}) = 0;
};
