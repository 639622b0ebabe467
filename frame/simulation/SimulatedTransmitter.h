// A pressure transmitter that answers HART commands as a real one does, with a process that moves.
#pragma once

#include "frame/simulation/ReplyBytes.h"
#include "frame/simulation/RequestBytes.h"
#include "frame/simulation/Telegram.h"
#include "frame/simulation/TransmitterState.h"

#include <optional>

namespace Simulation {

/// One thread at a time.
class SimulatedTransmitter {
public:
    explicit SimulatedTransmitter(const TransmitterSettings& settings = {})
        : m_state(settings) {}

    /// Empty when the command is meant for another device.
    std::optional<Telegram> Answer(uint8_t command, std::span<const uint8_t> data);
    /// How many preambles its replies begin with.
    uint8_t ResponsePreambles() const { return m_state.responsePreambles; }

    // What a technician does at the device.
    void Expose(const Process& process) { m_state.sensor.Expose(process); }
    void SetWriteProtected(bool isProtected) { m_state.writeProtected = isProtected; }
    /// What a reference meter in the loop shows, in mA.
    double ReadMeter() { return m_state.loop.MeterReading(m_state.Measure().percent); }
    /// Lets a test set up and inspect the transmitter without going through HART.
    TransmitterState& State() { return m_state; }

private:
    uint8_t Execute(uint8_t command, RequestBytes request, ReplyBytes& reply);

    TransmitterState m_state;
};

} // namespace Simulation
