// Builds the data bytes of a HART reply, most significant byte first.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace Simulation {

class ReplyBytes {
public:
    ReplyBytes& Byte(uint8_t value) {
        m_bytes.push_back(value);
        return *this;
    }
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
    /// Padded with blanks.
    ReplyBytes& Text(std::string_view text, size_t length) {
        for (size_t i = 0; i < length; ++i)
            Byte(i < text.size() ? static_cast<uint8_t>(text[i]) : ' ');
        return *this;
    }

    std::vector<uint8_t> Take() { return std::move(m_bytes); }

private:
    std::vector<uint8_t> m_bytes;
};

} // namespace Simulation
