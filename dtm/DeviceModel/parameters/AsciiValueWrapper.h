// Typed access to a text of 8-bit characters.
#pragma once

#include "dtm/DeviceModel/datasets/ValueWrapper.h"

/// A text shorter than the field reads back with NUL characters at its end. Bytes of value 255 are left out.
class CAsciiValueWrapper final : public CValueWrapper {
public:
    /// The text key of the error for a character that the encoding lacks.
    static constexpr std::u16string_view InvalidCharacterKey = u"EDMERROR_INVALID_ASCII_STRING";

    CAsciiValueWrapper(uint32_t length, const CParameterBase& owner);

    std::u16string GetValueAsString() const override;
    /// Unlike the other setters, it does not notify the data set. Throws std::range_error for a text that is
    /// too long or has invalid characters.
    void SetValueFromString(std::u16string_view text) override;

    static bool CanHold(std::u16string_view text);
};
