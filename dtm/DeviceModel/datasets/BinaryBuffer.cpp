/*
 * Reads and writes integers and byte runs at byte positions. The integer methods assemble or split
 * a value by shifts, which makes the stored order little-endian on every machine, and leave the
 * bounds check and growth to Read and WriteBytes.
 */
#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include "dtm/base/Conversions.h"

#include <algorithm>
#include <array>
#include <stdexcept>

uint32_t CBinaryBuffer::Read(uint32_t position, void* target, uint32_t count) const {
    if (position >= GetSize())
        throw std::runtime_error("Invalid index at CBinaryBuffer::Read");
    // Cannot wrap, since the position is below the size here. Of 10 bytes, reading 4 at position 8
    // copies 2.
    count = std::min(count, GetSize() - position);
    std::copy_n(m_data.begin() + position, count, static_cast<uint8_t*>(target));
    return count;
}

uint64_t CBinaryBuffer::ReadUnsigned(uint32_t position, uint32_t width) const {
    // Zeroed, so that bytes missing at the end count as zero: a width of 4 over the last bytes 34
    // 12 gives 0x1234. The width must not exceed 8.
    std::array<uint8_t, 8> bytes{};
    Read(position, bytes.data(), width);
    uint64_t value = 0;
    for (size_t i = 0; i < bytes.size(); ++i)
        value |= static_cast<uint64_t>(bytes[i]) << 8 * i;
    return value;
}

int32_t CBinaryBuffer::ReadInt24(uint32_t position) const {
    const auto value = static_cast<int32_t>(ReadUInt24(position));
    // Extends the sign from bit 23: 0x7FFFFF stays, 0xFFFFFF becomes -1.
    return value < 0x800000 ? value : value - 0x1000000;
}

void CBinaryBuffer::WriteUnsigned(uint64_t value, uint32_t position, uint32_t width) {
    std::array<uint8_t, 8> bytes;
    for (size_t i = 0; i < bytes.size(); ++i)
        bytes[i] = static_cast<uint8_t>(value >> 8 * i);
    WriteBytes(position, {bytes.data(), width});
}

void CBinaryBuffer::WriteUInt24(uint32_t value, uint32_t position) {
    if (value > 0xFFFFFF)
        throw std::range_error("Value is too large for UInt24");
    WriteUnsigned(value, position, 3);
}

void CBinaryBuffer::WriteInt24(int32_t value, uint32_t position) {
    if (value > 0x7FFFFF || value < -0x800000)
        throw std::range_error("Value is too large for Int24");
    // The cast keeps two's complement: -2 becomes 0xFFFFFFFE, stored as FE FF FF.
    WriteUnsigned(static_cast<uint32_t>(value), position, 3);
}

void CBinaryBuffer::WriteBytes(uint32_t position, std::span<const uint8_t> bytes) {
    // A position equal to the size is valid and appends.
    if (position > GetSize())
        throw std::runtime_error("Invalid index at CBinaryBuffer::Write");
    if (m_data.size() < position + bytes.size())
        m_data.resize(position + bytes.size());
    std::ranges::copy(bytes, m_data.begin() + position);
}

uint32_t CBinaryBuffer::AppendBytes(std::span<const uint8_t> bytes) {
    const uint32_t position = GetSize();
    m_data.insert(m_data.end(), bytes.begin(), bytes.end());
    return position;
}

uint32_t CBinaryBuffer::AppendZeros(uint32_t count) {
    const uint32_t position = GetSize();
    m_data.resize(m_data.size() + count);
    return position;
}

bool CBinaryBuffer::Holds(uint32_t position, std::span<const uint8_t> bytes) const {
    // The length is checked first, which keeps the comparison inside the buffer.
    return position + bytes.size() <= m_data.size() &&
           std::equal(bytes.begin(), bytes.end(), m_data.begin() + position);
}

std::u16string CBinaryBuffer::ToHexString() const { return CConversions::to_hex_string(m_data); }

void CBinaryBuffer::SetFromHexString(std::u16string_view text) { m_data = CConversions::to_byte_array(text); }
