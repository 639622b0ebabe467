// Helpers for building and joining the static entry lists of enumerations.
#pragma once

#include "dtm/DeviceModel/parameters/PossibleEnumValue.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace Transmitter {

template <size_t Count>
using EntryArray = std::array<CPossibleEnumValue, Count>;

/// An entry is a code (or a bit), the key of its text and, where there is one, the key of its help.
template <size_t Count>
constexpr EntryArray<Count> List(const CPossibleEnumValue (&entries)[Count]) {
    return std::to_array(entries);
}

template <size_t... Counts>
constexpr auto Join(const EntryArray<Counts>&... parts) {
    EntryArray<(Counts + ...)> all{};
    auto end = all.begin();
    ((end = std::copy(parts.begin(), parts.end(), end)), ...);
    return all;
}

/// These end most of the lists that all HART devices share.
inline constexpr auto GeneralCodes = List({
    {250, u"not_used"},
    {251, u"none"},
    {252, u"unknown"},
    {253, u"special"},
});

template <size_t Count>
constexpr auto ListWithGeneralCodes(const CPossibleEnumValue (&entries)[Count]) {
    return Join(List(entries), GeneralCodes);
}

} // namespace Transmitter
