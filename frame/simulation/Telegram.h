// A reply as it comes over a HART line.
#pragma once

#include <cstdint>
#include <vector>

namespace Simulation {

/// If the highest bit of the first status byte is set, that byte is a communication status, and the device
/// has not executed the request.
struct Telegram {
    uint8_t command;
    uint8_t firstStatus;
    uint8_t deviceStatus = 0;
    std::vector<uint8_t> data = {};

    bool IsCommunicationError() const { return firstStatus & 0x80; }
};

} // namespace Simulation
