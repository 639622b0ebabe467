// Whether the connected device is one that this DTM serves.
#pragma once

#include <cstdint>

enum class DeviceIdentity {
    Expected,
    Other,
    /// No usable answer came.
    Unknown,
};

class IIdentificationService {
public:
    virtual ~IIdentificationService() = default;
    /// Asks the device. Never throws: a failure is logged.
    virtual DeviceIdentity Identify() = 0;
    bool IsExpectedDeviceTypeConnected() { return Identify() == DeviceIdentity::Expected; }
    virtual uint8_t GetExpectedDeviceType() const { return 0; }
};
