// Typed access to an integer or a floating-point number.
#pragma once

#include "dtm/DeviceModel/datasets/ValueWrapper.h"

/// NumberType says which operations a type supports. A setter whose argument the type cannot hold changes
/// nothing: SetUInt32, and SetInt32 of a 24-bit number, throw std::range_error, the others ignore it.
class CNumberValueWrapper final : public CValueWrapper {
public:
    /// The type is one of UInt8 to Double.
    CNumberValueWrapper(ValueType type, const CParameterBase& owner);

    std::u16string GetValueAsString() const override;

    int8_t GetInt8() const override;
    int16_t GetInt16() const override;
    int32_t GetInt32() const override;
    uint8_t GetUInt8() const override;
    uint16_t GetUInt16() const override;
    uint32_t GetUInt32() const override;
    float GetFloat() const override;
    double GetDouble() const override;

    void SetInt8(int8_t value) override;
    void SetInt16(int16_t value) override;
    void SetInt32(int32_t value) override;
    void SetUInt8(uint8_t value) override;
    void SetUInt16(uint16_t value) override;
    void SetUInt32(uint32_t value) override;
    void SetFloat(float value) override;
    void SetDouble(double value) override;

    /// Stores a number that the type can hold; integer types truncate it.
    void Store(double value);

private:
    void RequireReadable(uint8_t operand) const;
    void RequireWritable(uint8_t operand) const;
    int64_t ReadWhole(uint8_t operand) const;
    bool Fits(double value) const;
    void Write(uint64_t bytes);
};
