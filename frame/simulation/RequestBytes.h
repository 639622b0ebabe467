// Reads the data bytes of a HART request, most significant byte first.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <span>

namespace Simulation {

/// Thrown when a request ends before the device has what it needs.
struct TooFewBytes {};

class RequestBytes {
public:
    explicit RequestBytes(std::span<const uint8_t> bytes)
        : m_rest(bytes) {}

    uint8_t Byte() { return Bytes<1>()[0]; }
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
        if (m_rest.size() < bytes.size())
            throw TooFewBytes();
        std::ranges::copy(m_rest.first(bytes.size()), bytes.begin());
        m_rest = m_rest.subspan(bytes.size());
    }

private:
    std::span<const uint8_t> m_rest;
};

} // namespace Simulation
