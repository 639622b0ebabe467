#include "dtm/DeviceModel/parameters/StringPackedAsciiParameter.h"

#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include <algorithm>
#include <array>

namespace {
constexpr std::u16string_view InvalidCharacter = u"EDMERROR_INVALID_PACKED_ASCII_STRING";

uint32_t CheckLength(uint32_t length) {
    if (length % 4 != 0)
        throw TextError<std::range_error>(u"EDMERROR_INVALID_PACKED_ASCII_STRING_LENGTH");
    return length;
}

std::array<uint8_t, 3> Pack(std::u16string_view four) {
    uint32_t bits = 0;
    for (const char16_t character : four)
        bits = bits << 6 | (character & 0x3F);
    return {static_cast<uint8_t>(bits >> 16), static_cast<uint8_t>(bits >> 8), static_cast<uint8_t>(bits)};
}

void Unpack(std::span<const uint8_t> three, std::u16string& text) {
    const uint32_t bits = three[0] << 16 | three[1] << 8 | three[2];
    for (const int shift : {18, 12, 6, 0}) {
        const char16_t code = bits >> shift & 0x3F;
        text += code & 0x20 ? code : static_cast<char16_t>(code | 0x40);
    }
}
} // namespace

CPackedAsciiValueWrapper::CPackedAsciiValueWrapper(uint32_t length, const CParameterBase& owner)
    : CValueWrapper(ValueType::PackedAscii, length / 4 * 3, owner) {}

bool CPackedAsciiValueWrapper::CanHold(std::u16string_view text) {
    return std::ranges::all_of(text,
                               [](char16_t character) { return character >= 0x20 && character <= 0x5F; });
}

std::u16string CPackedAsciiValueWrapper::GetValueAsString() const {
    std::vector<uint8_t> bytes(GetSize());
    ReadValue(bytes);
    if (std::ranges::all_of(bytes, [](uint8_t byte) { return byte == 0; }))
        std::ranges::fill(bytes, 0xFF);
    std::u16string text;
    for (size_t i = 0; i < bytes.size(); i += 3)
        Unpack(std::span(bytes).subspan(i, 3), text);
    return text;
}

void CPackedAsciiValueWrapper::SetValueFromString(std::u16string_view text) {
    const uint32_t length = GetSize() / 3 * 4;
    if (text.size() > length || !CanHold(text))
        throw TextError<std::range_error>(InvalidCharacter);
    std::u16string padded(text);
    padded.resize(length, u' ');
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < length; i += 4)
        std::ranges::copy(Pack(std::u16string_view(padded).substr(i, 4)), std::back_inserter(bytes));
    if (WriteIfDifferent(bytes))
        Changed();
}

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

std::u16string_view CStringPackedAsciiParameter::GetCharacterErrorKey() const { return InvalidCharacter; }
