/*
 * Carries out the device's own commands, 127 to 142: scaling, transfer function and cut-off of the
 * two configurable variables, sensor trims, some settings and access to memory. Handlers that take
 * a variable number look it up with FindVariable and refuse when it finds none. Where a read and a
 * write differ just in the member or the trim point, one template serves several table entries.
 * Pressures for the trims are converted to the sensor's unit on the way in and back to the range
 * unit on the way out.
 */
#include "frame/simulation/CommandTable.h"

#include <algorithm>
#include <cmath>

namespace Simulation {

namespace {

using enum Command::Effect;
using namespace ResponseCode;
using State = TransmitterState;

// The pointer leads into the state, so writing through it changes the transmitter. Numbers above 1
// give null.
MeasuredVariable* FindVariable(State& state, uint8_t number) {
    return number == 0 ? &state.primary : number == 1 ? &state.secondary : nullptr;
}

uint8_t WriteScaling(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t number = request.Byte();
    const uint8_t unit = request.Byte();
    const float flow = state.Nearest(request.Float());
    const float offset = state.Nearest(request.Float());
    MeasuredVariable* variable = FindVariable(state, number);
    // SetUnit comes last because it changes the variable when it succeeds. The short circuit keeps
    // everything as it was if the number, the flow or the offset is refused.
    if (!variable || !std::isfinite(flow) || !std::isfinite(offset) || !variable->SetUnit(unit))
        return InvalidSelection;
    // Assigned after SetUnit, which converts the old flow and offset to the new unit. The other
    // way round, the new values would be converted although they are already in that unit.
    variable->flow = flow;
    variable->offset = offset;
    reply.Byte(0).Byte(number).Byte(unit).Float(flow).Float(offset);
    return Success;
}

uint8_t ReadScaling(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t number = request.Byte();
    const MeasuredVariable* variable = FindVariable(state, number);
    if (!variable)
        return InvalidSelection;
    reply.Byte(number).Byte(variable->GetUnit().code).Float(variable->flow).Float(variable->offset);
    return Success;
}

uint8_t WriteVariableTransferFunction(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t number = request.Byte();
    const uint8_t transferFunction = request.Byte();
    MeasuredVariable* variable = FindVariable(state, number);
    if (!variable)
        return InvalidSelection;
    // An unknown function has its own code here, apart from an unknown variable. Command 47
    // answers InvalidSelection for it.
    if (!variable->SetTransferFunction(transferFunction))
        return InvalidTransferFunction;
    reply.Byte(number).Byte(transferFunction);
    return Success;
}

uint8_t ReadSecondaryTransferFunction(State& state, RequestBytes&, ReplyBytes& reply) {
    reply.Byte(state.secondary.GetTransferFunction());
    return Success;
}

uint8_t WriteCutoff(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t number = request.Byte();
    const float cutoff = state.Nearest(request.Float());
    MeasuredVariable* variable = FindVariable(state, number);
    // The negation around the range also refuses NaN. The cut-off is a percentage of the flow,
    // compared with the square root in MeasuredVariable::Percent, and is stored even if the
    // current transfer function doesn't use it.
    if (!variable || !(cutoff >= 0 && cutoff <= 20))
        return InvalidSelection;
    variable->cutoff = cutoff;
    reply.Byte(number).Float(cutoff);
    return Success;
}

uint8_t ReadCutoff(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t number = request.Byte();
    const MeasuredVariable* variable = FindVariable(state, number);
    if (!variable)
        return InvalidSelection;
    reply.Byte(number).Float(variable->cutoff);
    return Success;
}

/// Trim points are pressures, whatever the primary variable is.
const Unit* TrimUnit(const State& state, uint8_t code) {
    // ReadTrimPoints reports the code of the primary variable with values in the range unit.
    // Taking that code back as the range unit lets a master send a trim in the form it has read,
    // even when the primary variable is a flow.
    if (code == state.primary.GetUnit().code)
        return &state.RangeUnit();
    const Unit* unit = FindUnit(code, state.settings.revision);
    return unit && unit->IsPressure() ? unit : nullptr;
}

uint8_t ReadTrimPoints(State& state, RequestBytes&, ReplyBytes& reply) {
    // The stored points are in the sensor's unit, hence the division.
    const Unit& unit = state.RangeUnit();
    reply.Byte(state.primary.GetUnit().code);
    reply.Float(state.upperTrimPoint / unit.size).Float(state.lowerTrimPoint / unit.size);
    return Success;
}

enum class TrimPoint { Lower, Upper };

// The request names the pressure that is really applied, and the sensor is corrected to show it. A
// lower trim shifts the zero; an upper trim changes the gain relative to the stored lower trim
// point. The correction may be up to 10 % of the upper limit.
template <TrimPoint Point>
uint8_t TrimSensor(State& state, RequestBytes& request, ReplyBytes& reply) {
    constexpr bool upper = Point == TrimPoint::Upper;
    constexpr double maximumCorrection = 0.1 * Sensor::UpperLimit;
    const uint8_t code = request.Byte();
    const float value = request.Float();
    const Unit* unit = TrimUnit(state, code);
    if (!unit)
        return InvalidSelection;

    // From here on the limits, the measured pressure and the trim points are all in the sensor's
    // unit.
    const double entered = value * unit->size;
    if (!(entered <= Sensor::UpperLimit + Sensor::Rounding))
        return TooLarge;
    if (entered < Sensor::LowerLimit - Sensor::Rounding)
        return TooSmall;
    const double applied = state.sensor.Pressure();
    if (!(applied - entered <= maximumCorrection)) // a failed sensor measures no number
        return AppliedProcessTooHigh;
    // The gain follows from the distance to the lower trim point. If the entered or the measured
    // pressure is nearer to it than the minimum span, small errors would have a large effect on
    // the gain. A lower trim ignores this result.
    const bool tooClose =
        std::min(applied, entered) - state.lowerTrimPoint < Sensor::MinimumSpan - Sensor::Rounding;
    if (entered - applied > maximumCorrection || (upper && tooClose))
        return AppliedProcessTooLow;

    // The trim point is recorded after the correction, and not at all when the request was refused
    // above.
    if (upper)
        state.sensor.TrimGain(entered, state.lowerTrimPoint);
    else
        state.sensor.TrimZero(entered);
    (upper ? state.upperTrimPoint : state.lowerTrimPoint) = entered;
    reply.Byte(code).Float(value);
    return Success;
}

// The member pointer picks the setting at compile time, so a further one-byte setting needs table
// entries and no new function.
template <uint8_t State::*Choice>
uint8_t ReadChoice(State& state, RequestBytes&, ReplyBytes& reply) {
    reply.Byte(state.*Choice);
    return Success;
}

template <uint8_t State::*Choice>
uint8_t WriteChoice(State& state, RequestBytes& request, ReplyBytes& reply) {
    const uint8_t choice = request.Byte();
    if (choice > 1)
        return InvalidSelection;
    state.*Choice = choice;
    // The reply is built from the stored value. ReadChoice leaves the request alone, so nothing is
    // read twice.
    return ReadChoice<Choice>(state, request, reply);
}

uint8_t WriteAlarm(State& state, RequestBytes& request, ReplyBytes& reply) {
    // The mode is tested before the request is read, so in multidrop mode even an empty request
    // gets InMultidropMode.
    return state.IsMultidrop() ? InMultidropMode : WriteChoice<&State::alarm>(state, request, reply);
}

uint8_t ReadSafetyState(State&, RequestBytes&, ReplyBytes& reply) {
    constexpr uint8_t off = 0, notVerified = 0;
    reply.Byte(off).Byte(notVerified).Text("3.02.0117", 10);
    return Success;
}

/// One command for the memory of the transmitter; each request ends with an access code.
uint8_t AccessMemory(State& state, RequestBytes& request, ReplyBytes& reply) {
    constexpr uint8_t read = 15, write = 31, goOffline = 55;
    constexpr uint8_t displayAddress = 25, modelCodeAddress = 97;
    constexpr uint8_t percentBit = 0x80;

    const uint8_t function = request.Byte();
    const uint8_t length = request.Byte();
    // Going offline carries no address, and a value comes just with a write. Reading a byte that
    // isn't there would take the first byte of the access code and make the comparison fail.
    const uint8_t address = function == goOffline ? 0 : request.Byte();
    const uint8_t value = function == write ? request.Byte() : 0;
    const bool needsCodeA = function == goOffline || address == modelCodeAddress;
    // The code is compared before the function is looked at, so a wrong code gets the configured
    // refusal even for an unknown function or address.
    if (request.Bytes<2>() != (needsCodeA ? state.settings.accessCodeA : state.settings.accessCodeB))
        return state.settings.accessRefusal;

    if (function == goOffline) {
        state.offline = true;
    } else if (function == read && address == modelCodeAddress) {
        reply.Byte(function).Byte(16).Text(state.settings.modelCode, 16);
    } else if (function == read && address == displayAddress) {
        reply.Byte(function).Byte(1).Byte(state.display);
    } else if (function == write && address == displayAddress && length == 2 && !state.writeProtected) {
        // Just the top bit can be written: with 0x05 stored, a value of 0xFF gives 0x85.
        state.display = (state.display & ~percentBit) | (value & percentBit);
        // The table lists this command with no effect, since it also reads. The write branch
        // therefore tests the write protection and sets this flag itself.
        state.configurationChanged = true;
    } else {
        return InvalidSelection;
    }
    return Success;
}

// Command 142 is there from revision 3 on; the others have the default of 1.
constexpr Command Commands[] = {
    {127, None, AccessMemory},
    {128, Configures, WriteScaling},
    {129, Configures, WriteVariableTransferFunction},
    {130, None, ReadTrimPoints},
    {131, Configures, TrimSensor<TrimPoint::Upper>},
    {132, Configures, TrimSensor<TrimPoint::Lower>},
    {133, None, ReadScaling},
    {134, None, ReadSecondaryTransferFunction},
    {135, Configures, WriteAlarm},
    {136, Configures, WriteChoice<&State::externalZero>},
    {137, None, ReadChoice<&State::externalZero>},
    {138, Configures, WriteChoice<&State::temperatureFailure>},
    {139, None, ReadChoice<&State::temperatureFailure>},
    {140, Configures, WriteCutoff},
    {141, None, ReadCutoff},
    {142, None, ReadSafetyState, 3},
};

} // namespace

std::span<const Command> DeviceCommands() { return Commands; }

} // namespace Simulation
