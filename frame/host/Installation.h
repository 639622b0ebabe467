// Where the program finds what was built or installed with it.
#pragma once

#include "frame/simulation/TransmitterState.h"
#include "platform/com/ComPtr.h"
#include "platform/fdt/IDtm.h"

#include <string>
#include <vector>

namespace Host {

/// The modules and the schemas lie in folders beside that of the program.
std::u16string SchemaFolder();

/// Registers the DTM's module for this user, and creates the DTM by its ProgID. Throws the COM error of a
/// failure, whose description names the file if one is at fault.
ComPtr<IDtm> CreateDtm();

/// Registers the modules of the DTM's two controls for this user. Answers what to tell the user of those that
/// failed.
std::vector<std::u16string> RegisterControls();

/// What to tell the user when the DTM's settings cannot be read; else empty. The DTM says nothing, and goes
/// by its defaults.
std::u16string ExplainSettings();

/// A transmitter that accepts the access codes which the DTM's settings name.
Simulation::TransmitterSettings InstalledTransmitter();

} // namespace Host
