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

/// Registers the DTM's modules for this user, and creates the DTM by its ProgID. Throws StartError when
/// "DTMInfo.xml" cannot be read, or the COM error of a failure, whose description names the file if one is at
/// fault.
ComPtr<IDtm> CreateDtm();

/// Registers the modules of the DTM's two controls for this user. Answers what to tell the user of those that
/// failed.
std::vector<std::u16string> RegisterControls();

/// What to tell the user of data files that cannot be read. The DTM does without them, and says nothing.
std::vector<std::u16string> ExplainDataFiles();

/// A transmitter that accepts the access codes which the DTM's settings name.
Simulation::TransmitterSettings InstalledTransmitter();

} // namespace Host
