// The program on the console.
#pragma once

#include "frame/host/ConfigurationFile.h"
#include "frame/simulation/Plant.h"

/// Shows the stored configuration, or else reads, changes and writes the transmitter's once. Then takes
/// orders if the input is a terminal. Answers the exit status; throws when no DTM starts.
int RunOnConsole(Host::ConfigurationFile& file, Simulation::Plant& plant);
