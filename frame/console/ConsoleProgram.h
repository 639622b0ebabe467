// The program on the console.
#pragma once

#include "frame/host/ConfigurationFile.h"
#include "frame/simulation/Plant.h"

/// Reads, changes and writes the configuration once, then takes orders if the input is a terminal. Answers
/// the exit status; throws when no DTM starts.
int RunOnConsole(Host::ConfigurationFile& file, Simulation::Plant& plant);
