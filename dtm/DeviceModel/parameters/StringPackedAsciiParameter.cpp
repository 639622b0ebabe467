#include "dtm/DeviceModel/parameters/StringPackedAsciiParameter.h"

#include "dtm/DeviceModel/common/TextError.h"

namespace {
uint32_t CheckLength(uint32_t length) {
    if (length % 4 != 0)
        throw TextError<std::range_error>(u"EDMERROR_INVALID_PACKED_ASCII_STRING_LENGTH");
    return length;
}
} // namespace

CStringPackedAsciiParameter::CStringPackedAsciiParameter(uint32_t length, IVirtualMemory& dataSet, int32_t id,
                                                         std::u16string_view name)
    : CStringParameter(ValueType::PackedAscii, CheckLength(length), dataSet, id, name)
    , m_wrapper(length, *this) {}

void CStringPackedAsciiParameter::SetDefaultText(std::u16string_view text) {
    if (text.size() > GetLength() || !CanHold(text))
        throw std::invalid_argument("Not a valid packed ascii string");
    CStringParameter::SetDefaultText(text);
}

bool CStringPackedAsciiParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    std::u16string capitals(text);
    for (char16_t& character : capitals) {
        if (character >= u'a' && character <= u'z')
            character -= u'a' - u'A';
    }
    return CStringParameter::SetFromEngineeringValue(capitals, error);
}

std::u16string_view CStringPackedAsciiParameter::GetCharacterErrorKey() const {
    return CPackedAsciiValueWrapper::InvalidCharacterKey;
}
