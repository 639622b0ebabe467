// Identification of a HART device by its command 0.
#pragma once

#include "dtm/DeviceModel/exchange/IIdentificationService.h"

#include <optional>

class IHartAccessSynchron;

/// The codes in the reply to command 0 that identify a device type.
struct HartDeviceKind {
    uint8_t manufacturer;
    uint8_t deviceType;
    uint8_t deviceRevision;

    bool operator==(const HartDeviceKind&) const = default;
};

class CHARTIdentificationService final : public IIdentificationService {
public:
    /// Without an expected kind no device matches.
    CHARTIdentificationService(IHartAccessSynchron& access, std::optional<HartDeviceKind> expected)
        : m_access(access)
        , m_expected(expected) {}

    DeviceIdentity Identify() override;
    /// Every device that answers command 0 then counts as the expected one.
    void AcceptAnyDevice() { m_acceptsAnyDevice = true; }

private:
    IHartAccessSynchron& m_access;
    std::optional<HartDeviceKind> m_expected;
    bool m_acceptsAnyDevice = false;
};
