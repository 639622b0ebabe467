// A growable byte array, for the raw values of a data set and for HART replies.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Multi-byte values are little-endian. A read that starts at or past the end throws std::runtime_error; one
/// that only runs past the end takes the missing bytes as zero. A write that starts past the end throws too;
/// otherwise the buffer grows as needed.
class CBinaryBuffer {
public:
    uint32_t GetSize() const { return static_cast<uint32_t>(m_data.size()); }
    std::span<const uint8_t> Bytes() const { return m_data; }
    std::span<uint8_t> Bytes() { return m_data; }

    /// Reserves capacity; the size does not change.
    void EnsureSize(uint32_t count) { m_data.reserve(count); }

    /// Returns the number of bytes copied.
    uint32_t Read(uint32_t position, void* target, uint32_t count) const;
    /// An unsigned integer of 1 to 8 bytes.
    uint64_t ReadUnsigned(uint32_t position, uint32_t width) const;
    uint8_t ReadUInt8(uint32_t position) const { return static_cast<uint8_t>(ReadUnsigned(position, 1)); }
    uint16_t ReadUInt16(uint32_t position) const { return static_cast<uint16_t>(ReadUnsigned(position, 2)); }
    uint32_t ReadUInt24(uint32_t position) const { return static_cast<uint32_t>(ReadUnsigned(position, 3)); }
    int32_t ReadInt24(uint32_t position) const;
    uint32_t ReadUInt32(uint32_t position) const { return static_cast<uint32_t>(ReadUnsigned(position, 4)); }
    float ReadFloat(uint32_t position) const { return std::bit_cast<float>(ReadUInt32(position)); }
    double ReadDouble(uint32_t position) const { return std::bit_cast<double>(ReadUnsigned(position, 8)); }

    /// The lowest 1 to 8 bytes of the value.
    void WriteUnsigned(uint64_t value, uint32_t position, uint32_t width);
    void WriteUInt8(uint8_t value, uint32_t position) { WriteUnsigned(value, position, 1); }
    void WriteUInt16(uint16_t value, uint32_t position) { WriteUnsigned(value, position, 2); }
    /// These two throw std::range_error for a value that needs more than 24 bits.
    void WriteUInt24(uint32_t value, uint32_t position);
    void WriteInt24(int32_t value, uint32_t position);
    void WriteUInt32(uint32_t value, uint32_t position) { WriteUnsigned(value, position, 4); }
    void WriteFloat(float value, uint32_t position) { WriteUInt32(std::bit_cast<uint32_t>(value), position); }
    void WriteDouble(double value, uint32_t position) {
        WriteUnsigned(std::bit_cast<uint64_t>(value), position, 8);
    }
    void WriteBytes(uint32_t position, std::span<const uint8_t> bytes);

    /// These return the position of the appended bytes.
    uint32_t AppendBytes(std::span<const uint8_t> bytes);
    uint32_t AppendZeros(uint32_t count);

    std::u16string ToHexString() const;
    /// Replaces the content. If CConversions::to_byte_array throws, the content stays.
    void SetFromHexString(std::u16string_view text);

    bool IsEqual(const CBinaryBuffer& other) const { return m_data == other.m_data; }
    /// Whether the buffer has exactly these bytes at the position.
    bool Holds(uint32_t position, std::span<const uint8_t> bytes) const;

private:
    std::vector<uint8_t> m_data;
};
