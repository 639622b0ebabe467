// Tells whether the connected device is one of our transmitters.
#pragma once

#include "dtm/DeviceModel/exchange/IIdentificationService.h"

class IDTMStatus;
class IHartAccessSynchron;
class IParameters;

class CVatnorIdentificationService final : public IIdentificationService {
public:
    CVatnorIdentificationService(IHartAccessSynchron& access, IParameters& parameters, IDTMStatus& dtmStatus)
        : m_access(access)
        , m_parameters(parameters)
        , m_dtmStatus(dtmStatus) {}

    /// On success, also adapts both data sets to the transmitter's revision.
    DeviceIdentity Identify() override;
    uint8_t GetExpectedDeviceType() const override;

private:
    void TakeOverRevision(uint8_t revision);

    IHartAccessSynchron& m_access;
    IParameters& m_parameters;
    IDTMStatus& m_dtmStatus;
};
