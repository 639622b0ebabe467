// Decides which characters may be typed into a field for a number.
#pragma once

#include <cstddef>
#include <string_view>

/// It keeps out what cannot become a number of the parameter's type. Whether the finished entry is acceptable
/// is for the validator and the DTM to say.
class CNumericInputFilter {
public:
    /// "EUInt8" to "EUInt32", "EInt8" to "EInt32", "EFloat" or "EDouble"; another name changes nothing. Until
    /// it has a type, the filter lets no printable character through.
    void SetValueType(std::u16string_view name);
    /// "%6.2f", "%.3f", "%4d" and the like limit the digits before and after the point. Another text changes
    /// nothing.
    void SetEditFormat(std::u16string_view format);

    /// The texts are those to the left and to the right of the selection that the character would replace.
    bool Accepts(std::u16string_view before, char16_t character, std::u16string_view after) const;

private:
    struct ValueType;
    enum class Format { None, Floating, Integer };

    /// A sign or the start of an exponent, which leaves a text that is no number yet.
    bool CheckSignAndExponent(std::u16string_view text, char16_t character) const;
    bool CheckPattern(std::u16string_view text) const;

    const ValueType* m_type = nullptr;
    Format m_format = Format::None;
    // In digits; 0 is no limit.
    size_t m_integerWidth = 0;
    size_t m_floatingWidth = 0;
    size_t m_precision = 0;
};
