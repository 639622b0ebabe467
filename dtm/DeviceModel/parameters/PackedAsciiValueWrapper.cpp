#include "dtm/DeviceModel/parameters/PackedAsciiValueWrapper.h"

#include "dtm/DeviceModel/common/TextError.h"

#include <algorithm>
#include <array>

namespace {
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
        throw TextError<std::range_error>(InvalidCharacterKey);
    std::u16string padded(text);
    padded.resize(length, u' ');
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < length; i += 4)
        std::ranges::copy(Pack(std::u16string_view(padded).substr(i, 4)), std::back_inserter(bytes));
    if (WriteIfDifferent(bytes))
        Changed();
}
