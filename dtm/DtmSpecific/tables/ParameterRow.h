// How the tables describe a parameter.
#pragma once

#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/DeviceModel/parameters/PossibleEnumValue.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <optional>
#include <span>
#include <string_view>

namespace Transmitter {

using enum ValueType;
using enum AccessMode;
inline constexpr SignalType Input = SignalType::Input;

/// A row lists only what differs from these defaults. Labels, help texts and constant units are keys of the
/// language file.
struct ParameterRow {
    ParameterId id;
    std::u16string_view name;
    ValueType type;
    AccessMode access = ReadOnly;

    /// The value in a new data set; without it 0, or the first entry.
    std::optional<double> initial = {};
    /// Without one, the range of a number is that of its type.
    std::optional<CNumericRange> range = {};
    /// If false, the frame and the user interfaces are not told of any range.
    bool hasRange = true;
    std::u16string_view format = {};
    std::u16string_view editFormat = {};
    /// The number selects an element of an array.
    bool isIndex = false;

    std::span<const CPossibleEnumValue> entries = {};

    /// In characters.
    uint32_t length = 0;
    std::u16string_view text = {};

    std::u16string_view unit = {};
    /// The enumeration whose current entry is the unit.
    std::optional<ParameterId> unitFrom = {};

    /// The device changes the value by itself, as with a measurement.
    bool refreshing = false;
    bool hidden = false;
    SignalType signal = SignalType::None;
    /// False for a value that only the DTM keeps.
    bool uploadable = true;

    std::u16string_view label = {};
    std::u16string_view help = {};
};

} // namespace Transmitter
