// Dates as the user writes them.
#pragma once

#include <string>

/// The day of an automation date (see VARIANT) in the short form of the locale that the environment names,
/// whatever the locale of the process is.
std::u16string FormatShortDate(double date);
