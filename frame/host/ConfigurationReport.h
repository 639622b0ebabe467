// A transmitter's configuration as people read it.
#pragma once

#include "platform/fdt/IParameterAccess.h"

#include <string>
#include <vector>

struct ReportLine {
    /// One of the values that an enumeration offers.
    struct Choice {
        std::u16string caption;
        std::u16string code;
    };

    std::u16string_view section;
    int32_t parameterId;
    std::u16string label;
    /// With its unit, and with the words for codes.
    std::u16string value;
    std::vector<Choice> choices;
    /// Changes by itself in the device.
    bool isMeasured;
    bool isEditable;
    /// An edit waits to be applied.
    bool isModified;
};

/// What the DTM's offline view shows, in its language; the lines of a section stand together.
std::vector<ReportLine> ReportConfiguration(IParameterAccess& dtm);
