// One transmitter on its line, and the ways in which it can be a difficult one.
#pragma once

#include "frame/simulation/HartLine.h"

namespace Simulation {

enum class Condition { Healthy, Busy, WriteProtected, OtherDevice, Gone, Unplugged };

/// One thread at a time.
class Plant {
public:
    explicit Plant(const TransmitterSettings& settings)
        : m_deviceType(settings.deviceType)
        , m_transmitter(settings) {}
    Plant(const Plant&) = delete;
    Plant& operator=(const Plant&) = delete;

    /// Ends the condition before it. The transmitter keeps its configuration.
    void SetCondition(Condition condition);
    Condition GetCondition() const { return m_condition; }

    SimulatedTransmitter& Transmitter() { return m_transmitter; }
    HartLine& Line() { return m_line; }

private:
    const uint8_t m_deviceType;
    SimulatedTransmitter m_transmitter;
    HartLine m_line{m_transmitter};
    Condition m_condition = Condition::Healthy;
};

} // namespace Simulation
