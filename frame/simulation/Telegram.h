// A reply as it comes over a HART line.
#pragma once

#include <cstdint>
#include <vector>

namespace Simulation {

/// With the highest bit of the first status byte set, that byte tells what was wrong with the request, and
/// the device did nothing.
struct Telegram {
    uint8_t command;
    uint8_t firstStatus;
    uint8_t deviceStatus = 0;
    std::vector<uint8_t> data = {};

    bool IsCommunicationError() const { return firstStatus & 0x80; }
};

} // namespace Simulation
