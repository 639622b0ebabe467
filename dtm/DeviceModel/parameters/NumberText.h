// Formats numbers for display.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"

#include <string>
#include <string_view>

/// Formats the value with a printf format, in lower case. Without a format, or with "%g", a floating-point
/// value gets two decimals, or an exponent above 1e9. "%.4f" is the format of settings: whoever touches a
/// field sets what it shows, so there are more decimals where four would change the value.
std::u16string FormatNumber(double value, ValueType type, std::u16string_view format);
