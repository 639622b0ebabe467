// The engineering units that the transmitter knows.
#pragma once

#include <cstdint>

namespace Simulation {

/// The last two have no measure in common with anything.
enum class Quantity { Pressure, VolumeFlow, MassFlow, Percent, Other, None };

struct Unit {
    uint8_t code;
    Quantity quantity;
    /// In Pa, m³/s or kg/s.
    double size;
    uint8_t sinceRevision = 1;

    bool IsPressure() const { return quantity == Quantity::Pressure; }
};

namespace UnitCode {
constexpr uint8_t Psi = 6;
constexpr uint8_t Millibar = 8;
constexpr uint8_t Celsius = 32;
constexpr uint8_t Percent = 57;
/// The unit of a variable that the transmitter doesn't use. No master can choose it.
constexpr uint8_t NotUsed = 250;
} // namespace UnitCode

/// Null when a transmitter of this revision doesn't know it.
const Unit* FindUnit(uint8_t code, uint8_t revision);

/// Converts between units of one quantity; otherwise returns the number unchanged.
double Convert(double value, const Unit& from, const Unit& to);

} // namespace Simulation
