// Whether the connected device is one that this DTM serves.
#pragma once

#include <cstdint>

class IIdentificationService {
public:
    virtual ~IIdentificationService() = default;
    /// Asks the device. Never throws: a failure is logged and returns false.
    virtual bool IsExpectedDeviceTypeConnected() = 0;
    virtual uint8_t GetExpectedDeviceType() const { return 0; }
};
