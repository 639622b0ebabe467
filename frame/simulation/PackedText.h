// HART's packed ASCII, the encoding of tags, descriptors and messages.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Simulation {

/// Four characters in three bytes, padded with blanks.
template <size_t Count>
constexpr std::array<uint8_t, Count> PackedText(std::string_view text) {
    static_assert(Count % 3 == 0);
    std::array<uint8_t, Count> bytes{};
    for (size_t group = 0; group < Count / 3; ++group) {
        uint32_t bits = 0;
        for (size_t i = group * 4; i < group * 4 + 4; ++i)
            bits = bits << 6 | ((i < text.size() ? text[i] : ' ') & 0x3F);
        for (size_t i = 0; i < 3; ++i)
            bytes[group * 3 + i] = bits >> (16 - 8 * i) & 0xFF;
    }
    return bytes;
}

} // namespace Simulation
