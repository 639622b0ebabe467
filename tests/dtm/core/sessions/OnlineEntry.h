// What a user has entered online, held against what the transmitter has.
#pragma once

#include "tests/support/SettingValues.h"

#include <optional>

/// An entry as its field shows it, with the unit that stands beside it.
struct OnlineEntry {
    SettingValue value, unit;
};

OnlineEntry LookAt(Transmitter::ParameterId id, const SettingValues& page);

/// Some transmitters take a number that is next to the one they are sent.
SettingValue AsTakenBy(const Simulation::TransmitterState& state, SettingValue value);

/// With what the mode of an output hides, since the transmitter takes that in any mode.
SettingValues AllHeldBy(const Simulation::TransmitterState& state);
/// Whether the transmitter has the value of the entry, in whatever unit.
bool IsHeld(Transmitter::ParameterId id, const OnlineEntry& entry, const SettingValues& held);
/// What the transmitter has not kept, in whatever unit it is now. A unit that it has chosen by itself for a
/// new mode does not count.
std::set<Transmitter::ParameterId> FindChanged(const SettingValues& before, const SettingValues& now);

/// For messages: the value, and its unit if that gives it its meaning.
std::string TextOf(const SettingValues& values, Transmitter::ParameterId id);
