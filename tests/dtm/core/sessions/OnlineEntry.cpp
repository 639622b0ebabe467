/*
 * Values are compared across units here, so that 10 mbar and 1 kPa count as the same offset.
 * UnitOf decides which parameters need a conversion; the others are compared as they stand. IsHeld
 * brings an entry into the unit that the transmitter has now, while FindChanged brings the older
 * of two snapshots into the unit of the newer.
 */
#include "tests/dtm/core/sessions/OnlineEntry.h"

#include "frame/simulation/CommandTable.h"

#include <sstream>

using namespace Transmitter;

namespace {

constexpr uint8_t Revision = 3;

/// Range values need none: they are compared in Pa.
std::optional<ParameterId> UnitOf(ParameterId id) {
    if (id == primary_eoff_value || id == primary_efac_value)
        return primary_units;
    if (id == secondary_eoff_value || id == secondary_efac_value)
        return secondary_units;
    return {};
}

const Simulation::Unit& UnitWith(const SettingValue& code) {
    // The code must be one that the table has for this revision, since the result is dereferenced
    // at once.
    return *Simulation::FindUnit(static_cast<uint8_t>(code.number), Revision);
}

bool IsLinear(const SettingValues& values, ParameterId mode) { return values.at(mode).number == 0; }

} // namespace

OnlineEntry LookAt(ParameterId id, const SettingValues& page) {
    const auto unit = UnitOf(id);
    return {page.at(id), unit ? page.at(*unit) : SettingValue{}};
}

SettingValue AsTakenBy(const Simulation::TransmitterState& state, SettingValue value) {
    constexpr double lastDecimal = 5e-5;
    // A rounding of 0.00005 becomes 1, and one of 0 stays 0. Applied twice, it widens twice.
    if (state.nearestPossible)
        value.rounding /= lastDecimal;
    return value;
}

SettingValues AllHeldBy(const Simulation::TransmitterState& state) {
    SettingValues values = HeldBy(state);
    // Keeps the top bit alone, which gives 0 or 128, the two values that M1_Display is given in
    // the tests.
    values[M1_Display] = {double(state.display & 0x80)};
    values[varPVUserSqrtValue] = {state.primary.cutoff};
    values[varSVUserSqrtValue] = {state.secondary.cutoff};
    return values;
}

bool IsHeld(ParameterId id, const OnlineEntry& entry, const SettingValues& held) {
    if (!held.contains(id))
        return false;
    SettingValue value = entry.value;
    if (const auto unitId = UnitOf(id)) {
        const Simulation::Unit& entered = UnitWith(entry.unit);
        const Simulation::Unit& unit = UnitWith(held.at(*unitId));
        // A pressure cannot be converted into, say, a percentage, so such an entry counts as not
        // held.
        if (entered.quantity != unit.quantity)
            return false;
        value.number = Convert(value.number, entered, unit);
        // The rounding has to follow the number into the new unit, or it would be too wide or too
        // narrow there.
        value.rounding = Convert(value.rounding, entered, unit);
    }
    return held.at(id) == value;
}

std::set<ParameterId> FindChanged(const SettingValues& before, const SettingValues& now) {
    std::set<ParameterId> changed;
    for (const auto& [id, value] : now) {
        // A parameter that has just appeared has nothing to be compared with, and one that has
        // gone is not visited.
        if (!before.contains(id))
            continue;
        SettingValue kept = before.at(id);
        if (const auto unit = UnitOf(id))
            kept.number = Convert(kept.number, UnitWith(before.at(*unit)), UnitWith(now.at(*unit)));
        const bool isUnit = id == primary_units || id == secondary_units;
        // The unit is excused when its output turns from linear to another mode or back, but not
        // between two modes that are both not linear, such as 240 and 242.
        const bool followsMode = isUnit && IsLinear(before, SettingOf(id)) != IsLinear(now, SettingOf(id));
        if (!(value == kept) && !followsMode)
            changed.insert(id);
    }
    return changed;
}

std::string TextOf(const SettingValues& values, ParameterId id) {
    const auto value = values.find(id);
    if (value == values.end())
        return "hidden";
    std::ostringstream text;
    if (value->second.text.empty())
        text << value->second.number;
    else
        text << '"' << value->second.text << '"';
    if (const auto unit = UnitOf(id))
        text << " in unit " << values.at(*unit).number;
    return text.str();
}
