// Numbers as people read them.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"

#include <string>
#include <string_view>

/// Writes the value with a printf format, whatever case its letters have. Without a format, or with one of
/// the general kind ("%g"), a floating-point type shows two decimals, and an exponent above 1e9.
std::u16string FormatNumber(double value, ValueType type, std::u16string_view format);
