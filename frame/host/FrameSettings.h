// What kind of frame a DTM finds itself in.
#pragma once

#include <string>

namespace Host {

enum class FrameVersion { Fdt_1_2, Fdt_1_2_1 };

struct FrameSettings {
    /// Holds the FDT schemas.
    std::u16string schemaFolder;
    FrameVersion version = FrameVersion::Fdt_1_2_1;
    /// Names the DTM in the frame's project.
    std::u16string systemTag = u"Transmitter";
    /// "observer", "operator", "maintenance" or "planningEngineer".
    std::u16string userLevel = u"planningEngineer";
    /// Whether every document and every call of the DTM is checked.
    bool inspects = false;
};

} // namespace Host
