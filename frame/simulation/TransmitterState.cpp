#include "frame/simulation/TransmitterState.h"

#include <algorithm>

namespace Simulation {

TransmitterState::TransmitterState(const TransmitterSettings& factorySettings)
    : settings(factorySettings)
    , primary(settings.revision, UnitCode::Millibar)
    , secondary(settings.revision, UnitCode::Psi) {
    sensor.SetDamping(damping);
}

TransmitterState::Reading TransmitterState::Measure() {
    const double pressure = sensor.Measure();
    const auto percentOf = [this](double value) {
        return (value - lowerRange) / (upperRange - lowerRange) * 100;
    };
    const double pressurePercent = percentOf(pressure);
    const double percent = primary.IsFlow() ? primary.Percent(pressurePercent)
                                            : percentOf(pressure + primary.offset * primary.GetUnit().size);
    return {pressure, pressurePercent, percent};
}

const Unit& TransmitterState::SensorUnit() const {
    const bool followsPrimary = settings.revision >= 2 && !primary.IsFlow();
    return followsPrimary ? primary.GetUnit() : *FindUnit(UnitCode::Psi, settings.revision);
}

const Unit& TransmitterState::RangeUnit() const {
    return primary.IsFlow() ? SensorUnit() : primary.GetUnit();
}

void TransmitterState::SetPollingAddress(uint8_t address) {
    pollingAddress = address;
    // In multidrop mode the loop current is fixed at 4 mA.
    if (IsMultidrop())
        loop.Fix(4);
    else
        loop.Release();
}

std::array<uint8_t, 16> TransmitterState::AdditionalStatus() {
    const Reading reading = Measure();
    const bool outOfLimits = reading.pressure < Sensor::LowerLimit || reading.pressure > Sensor::UpperLimit;
    const bool saturated = loop.IsSaturated(reading.percent);
    const bool fixed = loop.FixedAt().has_value();

    std::array<uint8_t, 16> status = faults;
    status[0] |= offline ? 0x08 : 0;
    status[1] |= (outOfLimits ? 0x20 : 0) | (saturated ? 0x10 : 0) | (fixed ? 0x08 : 0);
    status[8] |= saturated ? 0x01 : 0;
    status[11] |= fixed ? 0x01 : 0;
    return status;
}

uint8_t TransmitterState::DeviceStatus() {
    const std::array<uint8_t, 16> additional = AdditionalStatus();
    const bool more = std::ranges::any_of(additional, [](uint8_t byte) { return byte != 0; });
    return (configurationChanged ? 0x40 : 0) | (more ? 0x10 : 0) | (additional[11] ? 0x08 : 0) |
           (additional[8] ? 0x04 : 0) | (additional[1] & 0x20 ? 0x01 : 0);
}

} // namespace Simulation
