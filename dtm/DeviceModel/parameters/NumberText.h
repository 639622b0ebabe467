// Formats numbers for display.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"

#include <string>
#include <string_view>

/// Formats the value with a printf format, in lower case. Without a format, or with "%g", a floating-point
/// value gets two decimals, or an exponent above 1e9. "%.4f" is the format of settings. These get more
/// decimals where four would show another value than the device has: 0.006216 MPa, not 0.0062.
std::u16string FormatNumber(double value, ValueType type, std::u16string_view format);
