// The growable byte array under the device model: raw values of a data set, requests, replies.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Values of several bytes are kept least significant byte first. A read at or past the end throws
/// std::runtime_error; one that runs past the end takes the missing bytes as zero. A write starts at or
/// before the end and grows the buffer as needed.
class CBinaryBuffer {
public:
    uint32_t GetSize() const { return static_cast<uint32_t>(m_data.size()); }
    std::span<const uint8_t> Bytes() const { return m_data; }
    std::span<uint8_t> Bytes() { return m_data; }

    /// Room for so many bytes without another allocation; the size stays.
    void EnsureSize(uint32_t count) { m_data.reserve(count); }

    /// The count of bytes copied.
    uint32_t Read(uint32_t position, void* target, uint32_t count) const;
    uint8_t ReadUInt8(uint32_t position) const;
    uint16_t ReadUInt16(uint32_t position) const;
    uint32_t ReadUInt24(uint32_t position) const;
    int32_t ReadInt24(uint32_t position) const;
    uint32_t ReadUInt32(uint32_t position) const;
    float ReadFloat(uint32_t position) const;
    double ReadDouble(uint32_t position) const;

    void WriteUInt8(uint8_t value, uint32_t position);
    void WriteUInt16(uint16_t value, uint32_t position);
    /// Throws std::range_error for a value above 24 bits.
    void WriteUInt24(uint32_t value, uint32_t position);
    void WriteInt24(int32_t value, uint32_t position);
    void WriteUInt32(uint32_t value, uint32_t position);
    void WriteFloat(float value, uint32_t position);
    void WriteDouble(double value, uint32_t position);
    void WriteBytes(uint32_t position, std::span<const uint8_t> bytes);

    /// Appends and gives the position where the bytes begin.
    uint32_t AppendBytes(std::span<const uint8_t> bytes);
    uint32_t AppendZeros(uint32_t count);

    std::u16string ToHexString() const;
    /// Replaces the content; the errors of CConversions::to_byte_array change nothing.
    void SetFromHexString(std::u16string_view text);

    bool IsEqual(const CBinaryBuffer& other) const { return m_data == other.m_data; }

private:
    std::vector<uint8_t> m_data;
};
