// The transmitters that a plant may have, besides the friendly one that most tests meet.
#pragma once

#include "frame/simulation/SimulatedTransmitter.h"
#include "tests/frame/careless/Dice.h"

#include <cmath>
#include <limits>
#include <ostream>
#include <set>
#include <string>
#include <vector>

// Builds simulated transmitters that differ from the plain one in named properties, so that tests
// meet unusual devices in many combinations. A table holds rows of properties that exclude one
// another, and a choice names one position per row. MakePlantTransmitter applies a choice, row by
// row, to the state of a new device and collects the names for the messages of the tests.
// MakePlantTransmitters draws random choices and keeps those that bring the most new pairs of
// properties together. The order of the rows matters, because some properties replace or read what
// earlier rows have set.
struct PlantProperty {
    const char* name;
    void (*give)(Simulation::TransmitterState&);
};

// The code is a template argument, so that each instance is a plain function whose address fits
// the pointer in PlantProperty; a lambda with a capture would not.
template <uint8_t Code>
void RefuseAccess(Simulation::TransmitterState& state) {
    state.settings.accessCodeA = state.settings.accessCodeB = {9, 9};
    state.settings.accessRefusal = Code;
}

/// What the transmitters hold is even, and what the tests enter is odd.
inline float NearestEven(float number) { return std::fmod(number, 2.0F) == 1 ? number - 1 : number; }

/// A transmitter has at most one of each row.
inline const std::vector<std::vector<PlantProperty>>& PlantProperties() {
    using namespace Simulation;
    using namespace Simulation::TransferFunction;
    using State = TransmitterState;
    // Choices hold positions in this table, so a new row or property also changes which
    // combinations the dice produce.
    static const std::vector<std::vector<PlantProperty>> properties = {
        // The first row, because it makes a new transmitter.
        {{"revision 1", [](State& state) { state = State({.revision = 1}); }},
         {"revision 2", [](State& state) { state = State({.revision = 2}); }}},
        {{"access codes refused with 2", RefuseAccess<2>},
         {"access codes refused with 5", RefuseAccess<5>},
         {"access codes refused with 15", RefuseAccess<15>},
         {"access codes refused with 16", RefuseAccess<16>},
         {"access codes refused with 64", RefuseAccess<64>}},
        {{"a gauge", [](State& state) { state.settings.modelCode = "RTN42-A"; }}},
        {{"no command 59", [](State& state) { state.settings.missingCommands = {59}; }}},
        {{"an unknown label", [](State& state) { state.settings.privateLabel = 99; }}},
        {{"polling address 5", [](State& state) { state.SetPollingAddress(5); }},
         {"polling address 7, set by a hand-held", [](State& state) { state.SetPollingAddress(7); }}},
        {{"PV in inH2O", [](State& state) { state.primary.SetUnit(1); }},
         {"PV a flow", [](State& state) { state.primary.SetTransferFunction(SquareRoot); }},
         {"PV a flow from 50 mbar",
          [](State& state) {
              state.primary.SetTransferFunction(AlternativeSquareRoot);
              // The range is held in Pa, so 50 mbar are 5000.
              state.lowerRange = 5000;
          }}},
        {{"SV a flow", [](State& state) { state.secondary.SetTransferFunction(SquareRoot); }},
         {"no SV",
          [](State& state) {
              // Reads the revision from the state, which the first row has set by then.
              state.secondary = MeasuredVariable(state.settings.revision, UnitCode::NotUsed);
          }}},
        {{"no number for an unused factor",
          [](State& state) {
              // A variable that is a flow keeps its factor, because it is in use. IsFlow is asked
              // at this moment, so this row has to follow those that choose the transfer
              // functions.
              for (MeasuredVariable* variable : {&state.primary, &state.secondary})
                  if (!variable->IsFlow())
                      variable->flow = std::numeric_limits<float>::quiet_NaN();
          }}},
        {{"low alarm", [](State& state) { state.alarm = 1; }},
         {"no alarm", [](State& state) { state.alarm = 250; }}},
        {{"cutoffs, display in percent, 8 preambles",
          [](State& state) {
              state.primary.cutoff = state.secondary.cutoff = 8.5;
              // Sets the top bit and leaves the others as they are; HeldBy reads the same bit.
              state.display |= 0x80;
              state.responsePreambles = 8;
          }}},
        {{"date 0/0/0", [](State& state) { state.date.fill(0); }},
         {"date FF/FF/FF", [](State& state) { state.date.fill(0xFF); }}},
        {{"even numbers only", [](State& state) { state.nearestPossible = NearestEven; }},
         {"even numbers only, and never says so",
          [](State& state) {
              // An entered 7 is held as 6.
              state.nearestPossible = NearestEven;
              state.tellsNearest = false;
          }}},
    };
    return properties;
}

struct PlantTransmitter {
    std::string description = "a transmitter";
    Simulation::SimulatedTransmitter device{};
};
/// For the messages of the tests.
inline void PrintTo(const PlantTransmitter& transmitter, std::ostream* stream) {
    *stream << transmitter.description;
}

/// For each row of the properties the position of one, or the number of them for none.
using PlantChoice = std::vector<size_t>;

// A choice that begins with 1 and 5 gives revision 2 and no refused access codes, because the
// second row has five properties and position 5 stands for none. The choice may be shorter than
// the table, which leaves the other rows alone, but not longer.
inline PlantTransmitter MakePlantTransmitter(const PlantChoice& choice) {
    PlantTransmitter made;
    // Ascending, because the first row assigns a whole new state and would wipe out what other
    // rows had set before it.
    for (size_t row = 0; row < choice.size(); ++row) {
        const std::vector<PlantProperty>& properties = PlantProperties()[row];
        if (choice[row] == properties.size())
            continue;
        properties[choice[row]].give(made.device.State());
        made.description += std::string(", ") + properties[choice[row]].name;
    }
    return made;
}

/// As many as it takes for nearly each two properties to meet in one. The first ten have each property.
inline std::vector<PlantTransmitter> MakePlantTransmitters(size_t atMost = 100) {
    // Each entry is a row, its position, an earlier row and that one's position. The later row
    // comes first, so a pair has a single spelling.
    std::set<std::vector<size_t>> met;
    // Having none of a row counts like a property here, so thirteen rows give 78 pairs, all of
    // them new for the first transmitter.
    const auto newPairsOf = [&met](const PlantChoice& choice) {
        std::set<std::vector<size_t>> pairs;
        for (size_t row = 0; row < choice.size(); ++row)
            for (size_t other = 0; other < row; ++other)
                if (std::vector pair{row, choice[row], other, choice[other]}; !met.contains(pair))
                    pairs.insert(std::move(pair));
        return pairs;
    };
    // Begins with none in every row, so the first transmitter is the plain one.
    PlantChoice best;
    for (const std::vector<PlantProperty>& properties : PlantProperties())
        best.push_back(properties.size());

    std::vector<PlantTransmitter> transmitters;
    Dice dice(1);
    // Ends early when no attempt of the last round found a new pair. Rare pairs may then still be
    // missing, since the attempts are random.
    while (transmitters.size() < atMost && !newPairsOf(best).empty()) {
        transmitters.push_back(MakePlantTransmitter(best));
        // From here on the last choice has no new pairs, so the first attempt that has one
        // replaces it.
        met.merge(newPairsOf(best));
        for (int attempt = 0; attempt < 300; ++attempt) {
            PlantChoice choice;
            for (const std::vector<PlantProperty>& properties : PlantProperties())
                choice.push_back(static_cast<size_t>(dice.Below(properties.size() + 1)));
            // A tie keeps the earlier choice.
            if (newPairsOf(choice).size() > newPairsOf(best).size())
                best = std::move(choice);
        }
    }
    return transmitters;
}
