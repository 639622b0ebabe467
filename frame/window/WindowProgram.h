// The program in its window.
#pragma once

#include "frame/host/ConfigurationFile.h"
#include "frame/simulation/Plant.h"

/// Until the user closes the window. Answers the exit status; throws when no DTM starts.
int RunInWindow(char* programName, Host::ConfigurationFile& file, Simulation::Plant& plant);
