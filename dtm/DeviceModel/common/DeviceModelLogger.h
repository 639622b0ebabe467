// The device model's lines in the log of the DTM.
#pragma once

#include "dtm/DeviceModel/common/ICommonServices.h"

/// Every line carries the mark ">>DeviceModel<<". Logs its own beginning and end.
class CDeviceModelLogger final : public IDeviceModelLogger {
public:
    CDeviceModelLogger();
    CDeviceModelLogger(const CDeviceModelLogger&) = delete;
    CDeviceModelLogger& operator=(const CDeviceModelLogger&) = delete;
    ~CDeviceModelLogger() override;

    void Log(int32_t severity, std::u16string_view caption, std::u16string_view message) override;
    void LogInfo(std::u16string_view caption, std::u16string_view message) override;
};
