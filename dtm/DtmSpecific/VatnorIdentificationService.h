// Tells whether the connected device is one of our transmitters.
#pragma once

#include "dtm/DeviceModel/exchange/IIdentificationService.h"

class IHartAccessSynchron;
class IParameters;

class CVatnorIdentificationService final : public IIdentificationService {
public:
    CVatnorIdentificationService(IHartAccessSynchron& access, IParameters& parameters)
        : m_access(access)
        , m_parameters(parameters) {}

    /// On success, also adapts both data sets to the transmitter's revision.
    DeviceIdentity Identify() override;
    uint8_t GetExpectedDeviceType() const override;

private:
    void TakeOverRevision(uint8_t revision);

    IHartAccessSynchron& m_access;
    IParameters& m_parameters;
};
