// A transmitter's configuration as people read it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class IVirtualMemory;

struct ReportLine {
    std::u16string_view section;
    int32_t parameterId;
    std::u16string label;
    /// With the words for codes.
    std::u16string value;
    std::u16string unit;
    /// Changes by itself in the device.
    bool isMeasured;

    bool operator==(const ReportLine&) const = default;
};

/// What the data set shows, in the current language; the lines of a section stand together.
std::vector<ReportLine> ReportConfiguration(const IVirtualMemory& dataSet);
