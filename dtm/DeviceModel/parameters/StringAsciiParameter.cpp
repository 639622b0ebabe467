#include "dtm/DeviceModel/parameters/StringAsciiParameter.h"

CStringAsciiParameter::CStringAsciiParameter(uint32_t length, IVirtualMemory& dataSet, int32_t id,
                                             std::u16string_view name)
    : CStringParameter(ValueType::Ascii, length, dataSet, id, name)
    , m_wrapper(length, *this) {}

std::u16string_view CStringAsciiParameter::GetCharacterErrorKey() const {
    return CAsciiValueWrapper::InvalidCharacterKey;
}
