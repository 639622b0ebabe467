// The settings of the DTM's installation.
#pragma once

#include "dtm/DtmSpecific/AccessCodes.h"

#include <cstdint>
#include <string>
#include <string_view>

struct Settings {
    // As they stand in the file: only the logger interprets them.
    std::u16string logLevel;
    std::u16string logFileName;
    std::u16string truncate;

    /// Milliseconds between two readings of the online user interface.
    uint32_t cyclicInterval = 5000;
    AccessCodes accessCodes;
    /// The letters of those codes that could not be read.
    std::u16string malformedCodes;
};

/// Never fails and logs nothing, since the logger is configured from the result. The first value that cannot
/// be read ends the reading and leaves the rest at their defaults; the access codes are read in any case.
Settings ReadSettings(std::u16string_view path);

/// The `Configuration` element for the logger, whose file lies in the folder.
std::u16string BuildLoggerConfiguration(const Settings& settings, std::u16string_view folder);

/// Has the process log written into the user's application-data folder, and logs what was malformed in the
/// settings. Never fails: the logger then stays off.
void ConfigureLogging(const Settings& settings);
