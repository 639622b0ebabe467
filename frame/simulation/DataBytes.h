// The data bytes of a HART telegram, highest byte first.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace Simulation {

/// Thrown when a request ends before the device has what it needs.
struct TooFewBytes {};

// A cursor over bytes that belong to the caller and must outlive it. Each read moves on, so the
// order of the calls is the layout of the telegram.
class RequestBytes {
public:
    explicit RequestBytes(std::span<const uint8_t> bytes)
        : m_rest(bytes) {}

    uint8_t Byte() { return Bytes<1>()[0]; }
    // The bytes 41 20 00 00 give 10.0. Every bit pattern is passed on, including NaN and infinity,
    // so the commands have to check for them.
    float Float() {
        uint32_t bits = 0;
        for (const uint8_t byte : Bytes<4>())
            bits = bits << 8 | byte;
        return std::bit_cast<float>(bits);
    }
    template <size_t Count>
    std::array<uint8_t, Count> Bytes() {
        std::array<uint8_t, Count> bytes;
        Read(bytes);
        return bytes;
    }
    void Read(std::span<uint8_t> bytes) {
        // Checked before anything is copied or skipped: after a throw the rest is unchanged.
        if (m_rest.size() < bytes.size())
            throw TooFewBytes();
        std::ranges::copy(m_rest.first(bytes.size()), bytes.begin());
        m_rest = m_rest.subspan(bytes.size());
    }

private:
    std::span<const uint8_t> m_rest;
};

class ReplyBytes {
public:
    ReplyBytes& Byte(uint8_t value) {
        m_bytes.push_back(value);
        return *this;
    }
    // The top byte of the value is dropped. 4711 is 0x1267 and goes out as 00 12 67.
    ReplyBytes& UInt24(uint32_t value) {
        return Byte(value >> 16 & 0xFF).Byte(value >> 8 & 0xFF).Byte(value & 0xFF);
    }
    ReplyBytes& Float(double value) {
        const auto bits = std::bit_cast<uint32_t>(static_cast<float>(value));
        return Byte(bits >> 24).UInt24(bits & 0xFFFFFF);
    }
    ReplyBytes& Bytes(std::span<const uint8_t> bytes) {
        m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
        return *this;
    }
    /// Filled up with blanks.
    ReplyBytes& Text(std::string_view text, size_t length) {
        // A text longer than the field is cut off; "3.02.0117" in a field of 10 gets one blank.
        for (size_t i = 0; i < length; ++i)
            Byte(i < text.size() ? static_cast<uint8_t>(text[i]) : ' ');
        return *this;
    }

    // Moves the bytes out, so it has to be the last call on a reply.
    std::vector<uint8_t> Take() { return std::move(m_bytes); }

private:
    std::vector<uint8_t> m_bytes;
};

/// Four characters in three bytes, as HART keeps tags and messages; filled up with blanks.
template <size_t Count>
constexpr std::array<uint8_t, Count> PackedText(std::string_view text) {
    static_assert(Count % 3 == 0);
    std::array<uint8_t, Count> bytes{};
    for (size_t group = 0; group < Count / 3; ++group) {
        uint32_t bits = 0;
        // Keeps the low six bits of a character, which suits capitals, digits and common signs; a
        // small "a" would turn into "!". "ABCD" becomes 1, 2, 3, 4 and is packed as 04 20 C4.
        for (size_t i = group * 4; i < group * 4 + 4; ++i)
            bits = bits << 6 | ((i < text.size() ? text[i] : ' ') & 0x3F);
        for (size_t i = 0; i < 3; ++i)
            bytes[group * 3 + i] = bits >> (16 - 8 * i) & 0xFF;
    }
    return bytes;
}

} // namespace Simulation
