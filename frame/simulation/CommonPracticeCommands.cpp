/*
 * Carries out the numbered commands for damping, range, loop current, units and device information
 * on the simulated transmitter. The table near the end ties a command number to its handler and to
 * the effect that decides about write protection and the configuration-changed flag. A handler
 * takes its values from the request in telegram order, checks them, changes the shared
 * TransmitterState and appends what now holds to the reply. Reading comes before changing because
 * a short request throws TooFewBytes, and the state must still be untouched then.
 */
#include "frame/simulation/CommandTable.h"

#include <cmath>

namespace Simulation {

namespace {

using enum Command::Effect;
using namespace ResponseCode;
using State = TransmitterState;

uint8_t WriteDamping(State& state, RequestBytes& request, ReplyBytes& reply) {
    const float wanted = request.Float();
    // Written as a negation because a NaN from the telegram fails every comparison. This way it is
    // refused as TooLarge instead of slipping through both tests.
    if (!(wanted <= 32))
        return TooLarge;
    if (wanted < 0)
        return TooSmall;
    // The filter works in steps of a hundredth of a second.
    state.damping = static_cast<float>(std::round(state.Nearest(wanted) * 100.0) / 100);
    // The sensor keeps its own damping, so it has to get the rounded value too, or it would filter
    // differently from what the reply reports.
    state.sensor.SetDamping(state.damping);
    reply.Float(state.damping);
    // If Nearest leaves 0.126 as it is, the rounding gives 0.13. The reply carries 0.13 in either
    // case, but the warning is given just to masters of a device with tellsNearest set.
    return state.damping == wanted || !state.tellsNearest ? Success : SetToNearestPossibleValue;
}

// Both ends are in the sensor's own pressure unit. The upper value may lie below the lower one,
// which is why the span is compared by its absolute size.
uint8_t CheckRange(double upper, double lower) {
    const auto isInside = [](double value) {
        // The tolerance lets a limit through that has lost a little in the float and the unit
        // conversion. NaN is outside.
        return value >= Sensor::LowerLimit - Sensor::Rounding &&
               value <= Sensor::UpperLimit + Sensor::Rounding;
    };
    if (!isInside(upper) && !isInside(lower))
        return RangeValuesOutOfLimits;
    // Outside the limits the sign alone tells the side, which holds as long as zero lies between
    // them.
    if (!isInside(lower))
        return lower > 0 ? LowerRangeValueTooHigh : LowerRangeValueTooLow;
    if (!isInside(upper))
        return upper > 0 ? UpperRangeValueTooHigh : UpperRangeValueTooLow;
    if (upper == lower)
        return InvalidSpan;
    // A small span is a warning: IsDone accepts the code and the range is still written. Equal
    // ends were refused above.
    return std::abs(upper - lower) < Sensor::MinimumSpan - Sensor::Rounding ? SpanTooSmall : Success;
}

uint8_t WriteRangeValues(State& state, RequestBytes& request, ReplyBytes& reply) {
    // The unit may be null here. It is tested after both floats are read, so a request that is too
    // short is reported as such even when its unit is unknown.
    const Unit* unit = FindUnit(request.Byte(), state.settings.revision);
    const float upper = state.Nearest(request.Float());
    const float lower = state.Nearest(request.Float());
    if (!unit || !unit->IsPressure())
        return InvalidSelection;
    const uint8_t code = CheckRange(upper * unit->size, lower * unit->size);
    if (!IsDone(code))
        return code;
    // Ranges are kept in the sensor's unit: an upper value of 2 in a unit of size 100 is stored as
    // 200. The reply stays in the unit of the request, and the unit of the primary variable does
    // not change.
    state.upperRange = upper * unit->size;
    state.lowerRange = lower * unit->size;
    reply.Byte(unit->code).Float(upper).Float(lower);
    return code;
}

uint8_t ResetConfigurationChanged(State& state, RequestBytes&, ReplyBytes&) {
    state.configurationChanged = false;
    return Success;
}

uint8_t FixCurrent(State& state, RequestBytes& request, ReplyBytes& reply) {
    const float current = request.Float();
    if (state.IsMultidrop())
        return InMultidropMode;
    // Zero means "follow the measurement again". It must be handled before the limits, where it
    // would be refused as too small.
    if (current == 0) {
        state.loop.Release();
        reply.Float(state.loop.Current(state.Measure().percent));
        return Success;
    }
    if (!(current <= LoopOutput::Highest))
        return TooLarge;
    // Lowest is a float constant widened to double, so a request for 3.6 compares equal and is
    // accepted. The double 3.6 is slightly larger than the float and would refuse it.
    if (current < LoopOutput::Lowest)
        return TooSmall;
    state.loop.Fix(current);
    reply.Float(current);
    return Success;
}

// Ends the offline state that command 127 can begin. In multidrop mode the loop current stays
// fixed.
uint8_t ResetDevice(State& state, RequestBytes&, ReplyBytes&) {
    if (!state.IsMultidrop())
        state.loop.Release();
    state.offline = false;
    state.coldStart = true;
    return Success;
}

// Makes the pressure applied now the new zero, provided it is within 3 % of the upper limit on
// either side.
uint8_t SetZero(State& state, RequestBytes&, ReplyBytes&) {
    constexpr double maximumZeroOffset = 0.03 * Sensor::UpperLimit;
    const double pressure = state.sensor.Pressure();
    if (!(pressure <= maximumZeroOffset)) // a failed sensor measures no number
        return AppliedProcessTooHigh;
    if (pressure < -maximumZeroOffset)
        return AppliedProcessTooLow;
    state.sensor.TrimZero(0);
    return Success;
}

uint8_t WriteUnit(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t unit = request.Byte();
    if (!state.primary.SetUnit(unit))
        return InvalidUnits;
    reply.Byte(unit);
    return Success;
}

// One body for both trims of the loop output. The master first fixes the current at FixedAt with
// command 40, then sends what its reference meter shows. With the untrimmed converter the meter
// shows 0.015 + 1.002 * 4 = 4.023 at 4 mA, and TrimZero lowers the offset by 0.023.
template <int FixedAt, void (LoopOutput::*Trim)(double)>
uint8_t TrimCurrent(State& state, RequestBytes& request, ReplyBytes& reply) {
    constexpr double maximumCorrection = 1;
    const float reading = request.Float();
    if (state.IsMultidrop())
        return InMultidropMode;
    // A loop that isn't fixed gives an empty optional, which equals no number and is refused here
    // as well.
    if (state.loop.FixedAt() != FixedAt)
        return NotInProperCurrentMode;
    // A reading may be off by 1 mA at most. For the gain trim this also keeps the divisor reading
    // - 4 between 15 and 17.
    if (!(reading <= FixedAt + maximumCorrection))
        return TooLarge;
    if (reading < FixedAt - maximumCorrection)
        return TooSmall;
    (state.loop.*Trim)(reading);
    reply.Float(reading);
    return Success;
}

// A change between pressure and flow also replaces the unit and the scaling of the primary
// variable, so a master has to read them again.
uint8_t WriteTransferFunction(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t transferFunction = request.Byte();
    if (!state.primary.SetTransferFunction(transferFunction))
        return InvalidSelection;
    reply.Byte(transferFunction);
    return Success;
}

uint8_t ReadAdditionalStatus(State& state, RequestBytes&, ReplyBytes& reply) {
    reply.Bytes(state.AdditionalStatus());
    return Success;
}

uint8_t WriteVariableUnit(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t variable = request.Byte();
    const uint8_t unit = request.Byte();
    if (variable > 3)
        return InvalidVariable;
    // Variables 2 and 3 are temperatures with a fixed unit. Celsius is accepted for them without
    // storing anything.
    const bool done = variable == 0   ? state.primary.SetUnit(unit)
                      : variable == 1 ? state.secondary.SetUnit(unit)
                                      : unit == UnitCode::Celsius;
    if (!done)
        return InvalidUnits;
    reply.Byte(variable).Byte(unit);
    return Success;
}

uint8_t ReadVariableInformation(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t variable = request.Byte();
    if (variable > 3)
        return InvalidSelection;
    reply.Byte(variable).UInt24(SensorSerialNumber);
    if (variable > 1) {
        // Same order as for the pressures below: upper limit, lower limit, damping, minimum span.
        reply.Byte(UnitCode::Celsius).Float(125).Float(-40).Float(0).Float(1);
        return Success;
    }
    // The limits are pressures, also those of a flow.
    const Unit& unit =
        variable == 0 || state.secondary.IsFlow() ? state.SensorUnit() : state.secondary.GetUnit();
    reply.Byte(unit.code).Float(Sensor::UpperLimit / unit.size).Float(Sensor::LowerLimit / unit.size);
    reply.Float(state.damping).Float(Sensor::MinimumSpan / unit.size);
    return Success;
}

uint8_t WriteResponsePreambles(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t count = request.Byte();
    if (count > 20)
        return TooLarge;
    // Fewer than 5 or more than 20 preambles are refused, and the old count stays in force.
    if (count < 5)
        return TooSmall;
    state.responsePreambles = count;
    reply.Byte(count);
    return Success;
}

// Command 38 is marked Acts and not Configures, because Configures would set the very flag that
// the command clears.
constexpr Command Commands[] = {
    {34, Configures, WriteDamping},
    {35, Configures, WriteRangeValues},
    {38, Acts, ResetConfigurationChanged},
    {40, Acts, FixCurrent},
    {42, None, ResetDevice},
    {43, Configures, SetZero},
    {44, Configures, WriteUnit},
    {45, Configures, TrimCurrent<4, &LoopOutput::TrimZero>},
    {46, Configures, TrimCurrent<20, &LoopOutput::TrimGain>},
    {47, Configures, WriteTransferFunction},
    {48, None, ReadAdditionalStatus},
    {53, Configures, WriteVariableUnit},
    {54, None, ReadVariableInformation},
    {59, Configures, WriteResponsePreambles},
    {110, None, AppendDynamicVariables},
};

} // namespace

std::span<const Command> CommonPracticeCommands() { return Commands; }

// Measures once and derives both variables from that reading, so they agree with each other. The
// reply grows by 20 bytes: a unit byte and a four-byte float for each of the four variables.
uint8_t AppendDynamicVariables(State& state, RequestBytes&, ReplyBytes& reply) {
    constexpr double sensorTemperature = 23.5, electronicsTemperature = 27.25;
    const State::Reading reading = state.Measure();
    for (const MeasuredVariable* variable : {&state.primary, &state.secondary})
        reply.Byte(variable->GetUnit().code).Float(state.ValueOf(*variable, reading));
    for (const double temperature : {sensorTemperature, electronicsTemperature})
        reply.Byte(UnitCode::Celsius).Float(temperature);
    return Success;
}

} // namespace Simulation
