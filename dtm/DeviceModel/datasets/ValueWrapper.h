// Typed access to a parameter's bytes in the buffers of its data set.
#pragma once

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/ValueType.h"

#include <span>

class CParameterBase;

/// Knows the offset and the encoding of a value; it holds no copy. A typed write goes to the edit buffer and,
/// if it changes the value, notifies the data set. A raw write goes to both buffers without a notification.
/// An operation that the type does not support throws a std::exception.
class CValueWrapper {
public:
    CValueWrapper(const CValueWrapper&) = delete;
    CValueWrapper& operator=(const CValueWrapper&) = delete;
    virtual ~CValueWrapper() = default;

    /// In the main buffer, least significant byte first.
    const uint8_t* GetRawValue() const;
    /// The same as an integer: its lowest 32 bits.
    uint32_t GetRawNumber() const;
    void SetRawValue(const uint8_t* bytes);

    virtual std::u16string GetValueAsString() const;
    virtual void SetValueFromString(std::u16string_view text);

    virtual int8_t GetInt8() const;
    virtual int16_t GetInt16() const;
    virtual int32_t GetInt32() const;
    virtual uint8_t GetUInt8() const;
    virtual uint16_t GetUInt16() const;
    virtual uint32_t GetUInt32() const;
    virtual float GetFloat() const;
    virtual double GetDouble() const;

    virtual void SetInt8(int8_t value);
    virtual void SetInt16(int16_t value);
    virtual void SetInt32(int32_t value);
    virtual void SetUInt8(uint8_t value);
    virtual void SetUInt16(uint16_t value);
    virtual void SetUInt32(uint32_t value);
    virtual void SetFloat(float value);
    virtual void SetDouble(double value);

    virtual uint8_t GetDay() const;
    virtual uint8_t GetMonth() const;
    virtual uint16_t GetYear() const;
    virtual void SetDay(uint8_t day);
    virtual void SetMonth(uint8_t month);
    virtual void SetYear(uint16_t year);

    /// Whether both values have the same bytes in their main buffers.
    bool IsEqual(const CValueWrapper& other) const;
    /// True when the value has no unapplied edit.
    bool IsUnchanged() const;
    bool IsEqualToBuffer(const CBinaryBuffer& buffer) const;
    bool IsNumeric() const { return IsNumericType(m_type); }
    uint32_t GetSize() const { return m_size; }
    uint32_t GetOffset() const { return m_offset; }

protected:
    /// Appends the value's bytes to the data set's main buffer, so the order of creation determines the
    /// layout.
    CValueWrapper(ValueType type, uint32_t size, const CParameterBase& owner);

    [[noreturn]] static void ThrowUnsupported();

    ValueType GetType() const { return m_type; }
    /// Where typed values are read and written.
    CBinaryBuffer& EditBuffer() const;
    /// The value's bytes in the edit buffer.
    void ReadValue(std::span<uint8_t> bytes) const;
    /// Writes into the edit buffer at `position` within the value. False when the bytes were equal.
    bool WriteIfDifferent(std::span<const uint8_t> bytes, uint32_t position = 0);
    /// Notifies the data set after a typed write.
    void Changed() const;

private:
    const CParameterBase& m_owner;
    uint32_t m_offset;
    uint16_t m_size;
    ValueType m_type;
};
