#include "frame/simulation/Units.h"

#include <algorithm>
#include <limits>

namespace Simulation {

namespace {

constexpr double Minute = 60, Hour = 3600, Day = 86400;
constexpr double Litre = 1e-3, Gallon = 3.785411784e-3, ImperialGallon = 4.54609e-3, Barrel = 0.158987294928;
constexpr double CubicFoot = 0.028316846592;
constexpr double Pound = 0.45359237;

constexpr Unit Units[] = {
    {1, Quantity::Pressure, 248.64},      // inches of water, 68 °F
    {2, Quantity::Pressure, 3386.389},    // inches of mercury
    {3, Quantity::Pressure, 12 * 248.64}, // feet of water, 68 °F
    {4, Quantity::Pressure, 248.64 / 25.4},
    {5, Quantity::Pressure, 133.322387},  // millimetres of mercury
    {6, Quantity::Pressure, 6894.757293}, // psi
    {7, Quantity::Pressure, 1e5},         // bar
    {8, Quantity::Pressure, 100},         // mbar
    {9, Quantity::Pressure, 98.0665},     // g/cm²
    {10, Quantity::Pressure, 98066.5},    // kg/cm²
    {11, Quantity::Pressure, 1},
    {12, Quantity::Pressure, 1e3},
    {13, Quantity::Pressure, 133.322368}, // torr
    {14, Quantity::Pressure, 101325},
    {237, Quantity::Pressure, 1e6},
    {145, Quantity::Pressure, 248.84, 2},  // inches of water, 60 °F
    {240, Quantity::Pressure, 249.089, 2}, // inches of water, 4 °C

    {15, Quantity::VolumeFlow, CubicFoot / Minute},
    {16, Quantity::VolumeFlow, Gallon / Minute},
    {17, Quantity::VolumeFlow, Litre / Minute},
    {18, Quantity::VolumeFlow, ImperialGallon / Minute},
    {19, Quantity::VolumeFlow, 1 / Hour},
    {22, Quantity::VolumeFlow, Gallon},
    {23, Quantity::VolumeFlow, 1e6 * Gallon / Day},
    {24, Quantity::VolumeFlow, Litre},
    {25, Quantity::VolumeFlow, 1e6 * Litre / Day},
    {26, Quantity::VolumeFlow, CubicFoot},
    {27, Quantity::VolumeFlow, CubicFoot / Day},
    {28, Quantity::VolumeFlow, 1},
    {29, Quantity::VolumeFlow, 1 / Day},
    {30, Quantity::VolumeFlow, ImperialGallon / Hour},
    {31, Quantity::VolumeFlow, ImperialGallon / Day},
    {130, Quantity::VolumeFlow, CubicFoot / Hour},
    {131, Quantity::VolumeFlow, 1 / Minute},
    {132, Quantity::VolumeFlow, Barrel},
    {133, Quantity::VolumeFlow, Barrel / Minute},
    {134, Quantity::VolumeFlow, Barrel / Hour},
    {135, Quantity::VolumeFlow, Barrel / Day},
    {136, Quantity::VolumeFlow, Gallon / Hour},
    {137, Quantity::VolumeFlow, ImperialGallon},
    {138, Quantity::VolumeFlow, Litre / Hour},
    {235, Quantity::VolumeFlow, Gallon / Day},

    {75, Quantity::MassFlow, 1 / Hour, 2},
    {82, Quantity::MassFlow, Pound / Hour, 2},

    {UnitCode::Percent, Quantity::Percent, 1},
    // The transmitter's own flow units; it only passes their numbers on.
    {241, Quantity::Other, 1, 2},
    {242, Quantity::Other, 1, 2},
    {243, Quantity::Other, 1, 2},
    {244, Quantity::Other, 1, 2},
    {245, Quantity::Other, 1, 2},

    {UnitCode::NotUsed, Quantity::None, std::numeric_limits<double>::quiet_NaN()},
};

} // namespace

const Unit* FindUnit(uint8_t code, uint8_t revision) {
    const auto unit = std::ranges::find(Units, code, &Unit::code);
    return unit != std::ranges::end(Units) && revision >= unit->sinceRevision ? unit : nullptr;
}

double Convert(double value, const Unit& from, const Unit& to) {
    const bool comparable = from.quantity == to.quantity && from.quantity < Quantity::Other;
    return comparable ? value * from.size / to.size : value;
}

} // namespace Simulation
