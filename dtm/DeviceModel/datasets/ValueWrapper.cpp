#include "dtm/DeviceModel/datasets/ValueWrapper.h"

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/datasets/ParameterBase.h"

#include <algorithm>
#include <stdexcept>

using Buffer = IVirtualMemory::Buffer;

CValueWrapper::CValueWrapper(ValueType type, uint32_t size, const CParameterBase& owner)
    : m_owner(owner)
    , m_offset(owner.GetDataSet().GetBuffer(Buffer::Main).AppendZeros(size))
    , m_size(static_cast<uint16_t>(size))
    , m_type(type) {}

void CValueWrapper::ThrowUnsupported() {
    throw std::logic_error("The type of the value does not support this operation");
}

const uint8_t* CValueWrapper::GetRawValue() const {
    return m_owner.GetDataSet().GetBuffer(Buffer::Main).Bytes().data() + m_offset;
}

uint32_t CValueWrapper::GetRawNumber() const {
    const CBinaryBuffer& buffer = m_owner.GetDataSet().GetBuffer(Buffer::Main);
    return static_cast<uint32_t>(buffer.ReadUnsigned(m_offset, std::min<uint32_t>(m_size, 4)));
}

void CValueWrapper::SetRawValue(const uint8_t* bytes) {
    for (const Buffer buffer : {Buffer::Edit, Buffer::Main})
        m_owner.GetDataSet().GetBuffer(buffer).WriteBytes(m_offset, {bytes, m_size});
}

bool CValueWrapper::IsEqual(const CValueWrapper& other) const {
    return std::ranges::equal(std::span(GetRawValue(), m_size), std::span(other.GetRawValue(), other.m_size));
}

bool CValueWrapper::IsUnchanged() const { return IsEqualToBuffer(EditBuffer()); }

bool CValueWrapper::IsEqualToBuffer(const CBinaryBuffer& buffer) const {
    return buffer.Holds(m_offset, {GetRawValue(), m_size});
}

CBinaryBuffer& CValueWrapper::EditBuffer() const { return m_owner.GetDataSet().GetBuffer(Buffer::Edit); }

void CValueWrapper::ReadValue(std::span<uint8_t> bytes) const {
    EditBuffer().Read(m_offset, bytes.data(), static_cast<uint32_t>(bytes.size()));
}

bool CValueWrapper::WriteIfDifferent(std::span<const uint8_t> bytes, uint32_t position) {
    if (EditBuffer().Holds(m_offset + position, bytes))
        return false;
    EditBuffer().WriteBytes(m_offset + position, bytes);
    return true;
}

void CValueWrapper::Changed() const { m_owner.GetDataSet().ParameterChanged(m_owner.GetParameterId()); }

std::u16string CValueWrapper::GetValueAsString() const { ThrowUnsupported(); }
void CValueWrapper::SetValueFromString(std::u16string_view) { ThrowUnsupported(); }

int8_t CValueWrapper::GetInt8() const { ThrowUnsupported(); }
int16_t CValueWrapper::GetInt16() const { ThrowUnsupported(); }
int32_t CValueWrapper::GetInt32() const { ThrowUnsupported(); }
uint8_t CValueWrapper::GetUInt8() const { ThrowUnsupported(); }
uint16_t CValueWrapper::GetUInt16() const { ThrowUnsupported(); }
uint32_t CValueWrapper::GetUInt32() const { ThrowUnsupported(); }
float CValueWrapper::GetFloat() const { ThrowUnsupported(); }
double CValueWrapper::GetDouble() const { ThrowUnsupported(); }

void CValueWrapper::SetInt8(int8_t) { ThrowUnsupported(); }
void CValueWrapper::SetInt16(int16_t) { ThrowUnsupported(); }
void CValueWrapper::SetInt32(int32_t) { ThrowUnsupported(); }
void CValueWrapper::SetUInt8(uint8_t) { ThrowUnsupported(); }
void CValueWrapper::SetUInt16(uint16_t) { ThrowUnsupported(); }
void CValueWrapper::SetUInt32(uint32_t) { ThrowUnsupported(); }
void CValueWrapper::SetFloat(float) { ThrowUnsupported(); }
void CValueWrapper::SetDouble(double) { ThrowUnsupported(); }

uint8_t CValueWrapper::GetDay() const { ThrowUnsupported(); }
uint8_t CValueWrapper::GetMonth() const { ThrowUnsupported(); }
uint16_t CValueWrapper::GetYear() const { ThrowUnsupported(); }
void CValueWrapper::SetDay(uint8_t) { ThrowUnsupported(); }
void CValueWrapper::SetMonth(uint8_t) { ThrowUnsupported(); }
void CValueWrapper::SetYear(uint16_t) { ThrowUnsupported(); }
