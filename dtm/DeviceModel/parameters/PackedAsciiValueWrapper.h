// Typed access to a text in HART's packed ASCII: four characters in three bytes.
#pragma once

#include "dtm/DeviceModel/datasets/ValueWrapper.h"

/// The text is read with its trailing blanks. A value that was never written reads as question marks.
class CPackedAsciiValueWrapper final : public CValueWrapper {
public:
    /// The text key of the error for a character that the encoding lacks.
    static constexpr std::u16string_view InvalidCharacterKey = u"EDMERROR_INVALID_PACKED_ASCII_STRING";

    /// The length is a multiple of four characters.
    CPackedAsciiValueWrapper(uint32_t length, const CParameterBase& owner);

    std::u16string GetValueAsString() const override;
    /// Pads with blanks. Throws std::range_error for a text that is too long or has invalid characters.
    void SetValueFromString(std::u16string_view text) override;

    static bool CanHold(std::u16string_view text);
};
