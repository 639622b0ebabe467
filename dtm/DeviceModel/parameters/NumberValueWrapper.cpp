#include "dtm/DeviceModel/parameters/NumberValueWrapper.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/parameters/NumberType.h"
#include "dtm/base/Conversions.h"

#include <bit>
#include <cmath>

CNumberValueWrapper::CNumberValueWrapper(ValueType type, const CParameterBase& owner)
    : CValueWrapper(type, GetNumberType(type).size, owner) {}

std::u16string CNumberValueWrapper::GetValueAsString() const {
    return IsFloatingType(GetType()) ? CConversions::double_to_string(GetDouble())
                                     : CConversions::int64_to_string(ReadWhole(AsDouble));
}

int8_t CNumberValueWrapper::GetInt8() const { return static_cast<int8_t>(ReadWhole(AsInt8)); }
int16_t CNumberValueWrapper::GetInt16() const { return static_cast<int16_t>(ReadWhole(AsInt16)); }
int32_t CNumberValueWrapper::GetInt32() const { return static_cast<int32_t>(ReadWhole(AsInt32)); }
uint8_t CNumberValueWrapper::GetUInt8() const { return static_cast<uint8_t>(ReadWhole(AsUInt8)); }
uint16_t CNumberValueWrapper::GetUInt16() const { return static_cast<uint16_t>(ReadWhole(AsUInt16)); }
uint32_t CNumberValueWrapper::GetUInt32() const { return static_cast<uint32_t>(ReadWhole(AsUInt32)); }

float CNumberValueWrapper::GetFloat() const {
    RequireReadable(AsFloat);
    return EditBuffer().ReadFloat(GetOffset());
}

double CNumberValueWrapper::GetDouble() const {
    switch (GetType()) {
    case ValueType::Float:
        return GetFloat();
    case ValueType::Double:
        return EditBuffer().ReadDouble(GetOffset());
    default:
        return static_cast<double>(ReadWhole(AsDouble));
    }
}

void CNumberValueWrapper::SetInt8(int8_t value) {
    RequireWritable(AsInt8);
    if (Fits(value))
        Store(value);
}

void CNumberValueWrapper::SetInt16(int16_t value) {
    RequireWritable(AsInt16);
    Store(value);
}

void CNumberValueWrapper::SetInt32(int32_t value) {
    RequireWritable(AsInt32);
    if (Fits(value))
        Store(value);
    else if (GetType() == ValueType::Int24)
        throw std::range_error("Int32 used for Int24Parameters is bigger than INT24_MAX");
}

void CNumberValueWrapper::SetUInt8(uint8_t value) {
    RequireWritable(AsUInt8);
    Store(value);
}

void CNumberValueWrapper::SetUInt16(uint16_t value) {
    RequireWritable(AsUInt16);
    Store(value);
}

void CNumberValueWrapper::SetUInt32(uint32_t value) {
    RequireWritable(AsUInt32);
    if (!Fits(value))
        throw TextError<std::range_error>(u"EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE");
    Store(value);
}

void CNumberValueWrapper::SetFloat(float value) {
    RequireWritable(AsFloat);
    Store(value);
}

void CNumberValueWrapper::SetDouble(double value) {
    RequireWritable(AsDouble);
    Store(value);
}

void CNumberValueWrapper::Store(double value) {
    const bool floating = IsFloatingType(GetType());
    // A NaN differs from everything and is always written.
    if ((floating ? value : std::trunc(value)) == GetDouble())
        return;
    switch (GetType()) {
    case ValueType::Float:
        return Write(std::bit_cast<uint32_t>(static_cast<float>(value)));
    case ValueType::Double:
        return Write(std::bit_cast<uint64_t>(value));
    default:
        return Write(static_cast<uint64_t>(static_cast<int64_t>(value)));
    }
}

void CNumberValueWrapper::RequireReadable(uint8_t operand) const {
    if (!(GetNumberType(GetType()).readable & operand))
        ThrowUnsupported();
}

void CNumberValueWrapper::RequireWritable(uint8_t operand) const {
    if (!(GetNumberType(GetType()).writable & operand))
        ThrowUnsupported();
}

int64_t CNumberValueWrapper::ReadWhole(uint8_t operand) const {
    RequireReadable(operand);
    const uint64_t bytes = EditBuffer().ReadUnsigned(GetOffset(), GetSize());
    if (!IsSignedType(GetType()))
        return static_cast<int64_t>(bytes);
    const uint32_t unused = 64 - 8 * GetSize();
    return static_cast<int64_t>(bytes << unused) >> unused;
}

bool CNumberValueWrapper::Fits(double value) const { return GetNumberType(GetType()).limits.Contains(value); }

void CNumberValueWrapper::Write(uint64_t bytes) {
    EditBuffer().WriteUnsigned(bytes, GetOffset(), GetSize());
    Changed();
}
