// One entry of an enumeration or bit enumeration.
#pragma once

#include <cstdint>
#include <string_view>

/// Lists of these are static tables; the texts are keys of the language file.
struct CPossibleEnumValue {
    uint32_t value;
    std::u16string_view textKey;
    std::u16string_view helpKey = {};
    int32_t statusClass = 0;
};
