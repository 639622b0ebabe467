// The commands that the simulated transmitter understands.
#pragma once

#include "frame/simulation/ReplyBytes.h"
#include "frame/simulation/RequestBytes.h"
#include "frame/simulation/TransmitterState.h"

#include <span>

namespace Simulation {

namespace ResponseCode {
constexpr uint8_t Success = 0;
constexpr uint8_t InvalidSelection = 2;
constexpr uint8_t TooLarge = 3;
constexpr uint8_t TooSmall = 4;
constexpr uint8_t TooFewDataBytes = 5;
constexpr uint8_t InWriteProtectMode = 7;
constexpr uint8_t SetToNearestPossibleValue = 8;
constexpr uint8_t LowerRangeValueTooHigh = 9;
constexpr uint8_t NotInProperCurrentMode = 9;
constexpr uint8_t AppliedProcessTooHigh = 9;
constexpr uint8_t LowerRangeValueTooLow = 10;
constexpr uint8_t AppliedProcessTooLow = 10;
constexpr uint8_t UpperRangeValueTooHigh = 11;
constexpr uint8_t InMultidropMode = 11;
constexpr uint8_t InvalidVariable = 11;
constexpr uint8_t UpperRangeValueTooLow = 12;
constexpr uint8_t InvalidUnits = 12;
constexpr uint8_t RangeValuesOutOfLimits = 13;
constexpr uint8_t InvalidTransferFunction = 13;
constexpr uint8_t SpanTooSmall = 14;
constexpr uint8_t InvalidSpan = 29;
constexpr uint8_t NotImplemented = 64;

/// True for success and for a warning. Any other code refuses the command, and the reply has no data.
constexpr bool IsDone(uint8_t code) {
    return code == Success || code == SetToNearestPossibleValue || code == SpanTooSmall;
}
} // namespace ResponseCode

/// Thrown by a command that carries an address which isn't ours.
struct ForAnotherDevice {};

struct Command {
    enum class Effect {
        None,
        /// Refused under write protection.
        Acts,
        /// Refused under write protection; also sets the configuration-changed flag.
        Configures,
    };

    uint8_t number;
    Effect effect;
    /// Reads the whole request before it changes anything. Returns the response code.
    uint8_t (*execute)(TransmitterState& state, RequestBytes& request, ReplyBytes& reply);
    uint8_t sinceRevision = 1;
};

constexpr uint32_t SensorSerialNumber = 4711;

/// Appends the unit and the value of all four dynamic variables.
uint8_t AppendDynamicVariables(TransmitterState& state, RequestBytes& request, ReplyBytes& reply);

std::span<const Command> UniversalCommands();
std::span<const Command> CommonPracticeCommands();
std::span<const Command> DeviceCommands();

} // namespace Simulation
