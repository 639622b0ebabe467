/*
 * Converts between UTF-16 text and a field of fixed size with one byte per character. The byte 255
 * stands for no character: writing refuses it and reading drops it.
 */
#include "dtm/DeviceModel/parameters/AsciiValueWrapper.h"

#include "dtm/DeviceModel/common/TextError.h"

#include <algorithm>

namespace {
constexpr uint8_t LeftOut = 0xFF;
} // namespace

CAsciiValueWrapper::CAsciiValueWrapper(uint32_t length, const CParameterBase& owner)
    : CValueWrapper(ValueType::Ascii, length, owner) {}

bool CAsciiValueWrapper::CanHold(std::u16string_view text) {
    return std::ranges::all_of(text, [](char16_t character) { return character < LeftOut; });
}

std::u16string CAsciiValueWrapper::GetValueAsString() const {
    std::vector<uint8_t> bytes(GetSize());
    ReadValue(bytes);
    std::erase(bytes, LeftOut);
    return {bytes.begin(), bytes.end()};
}

void CAsciiValueWrapper::SetValueFromString(std::u16string_view text) {
    // Checked before the narrowing below, which would otherwise turn U+0141 into 0x41, the letter
    // A.
    if (text.size() > GetSize() || !CanHold(text))
        throw TextError<std::range_error>(InvalidCharacterKey);
    std::vector<uint8_t> bytes(text.begin(), text.end());
    // Fills up with zeros: AB in a field of four bytes becomes 41 42 00 00.
    bytes.resize(GetSize());
    WriteIfDifferent(bytes);
}
