// Writes the device model's entries to the process log.
#pragma once

#include "dtm/DeviceModel/common/ICommonServices.h"

/// Every entry carries the mark ">>DeviceModel<<". It logs its own creation and destruction.
class CDeviceModelLogger final : public IDeviceModelLogger {
public:
    CDeviceModelLogger();
    CDeviceModelLogger(const CDeviceModelLogger&) = delete;
    CDeviceModelLogger& operator=(const CDeviceModelLogger&) = delete;
    ~CDeviceModelLogger() override;

    void Log(int32_t severity, std::u16string_view caption, std::u16string_view message) override;
    void LogInfo(std::u16string_view caption, std::u16string_view message) override;
};
