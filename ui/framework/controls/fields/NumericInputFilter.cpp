/*
 * Judges a typed character by the text it would leave behind. SetValueType picks a row of the type
 * table and SetEditFormat sets the digit limits, in either order. Accepts first lets through a
 * sign or exponent that is no number yet; otherwise the complete text must pass CheckPattern,
 * convert to a number and lie within the type's bounds.
 */
#include "ui/framework/controls/fields/NumericInputFilter.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>
#include <string>

struct CNumericInputFilter::ValueType {
    enum Kind { Unsigned, Signed, Floating };

    std::u16string_view name;
    Kind kind;
    // Counts characters and not digits: the 4 of EInt8 leaves room for "-128".
    size_t maxLength;
    double minimum;
    double maximum;
};

namespace {
constexpr std::u16string_view DIGITS = u"0123456789";

// These remove what they find from the start of the text.

bool Take(std::u16string_view& text, char16_t character) {
    const bool found = text.starts_with(character);
    text.remove_prefix(found ? 1 : 0);
    return found;
}

// Of "12.5" this returns "12" and leaves ".5". When nothing but digits remain, the search finds no
// end and the whole text is taken.
std::u16string_view TakeDigits(std::u16string_view& text) {
    const auto digits = text.substr(0, text.find_first_not_of(DIGITS));
    text.remove_prefix(digits.size());
    return digits;
}

// A number missing from the format keeps the earlier limit: "%.3f" sets the precision and leaves
// the width alone.
void SetLimit(size_t& limit, std::u16string_view digits) {
    if (!digits.empty())
        limit = CGlobalUtilities::ToULong(digits);
}

bool Fits(std::u16string_view digits, size_t limit) { return limit == 0 || digits.size() <= limit; }
} // namespace

void CNumericInputFilter::SetValueType(std::u16string_view name) {
    // The bounds of the unsigned types and of EInt32 are not exactly those of the type.
    static constexpr ValueType types[] = {
        {u"EUInt8", ValueType::Unsigned, 3, 0, 256},
        {u"EUInt16", ValueType::Unsigned, 5, 0, 65536},
        {u"EUInt24", ValueType::Unsigned, 8, 0, 16777216},
        {u"EUInt32", ValueType::Unsigned, 10, 0, 4294967296},
        {u"EInt8", ValueType::Signed, 4, -128, 127},
        {u"EInt16", ValueType::Signed, 6, -32768, 32767},
        {u"EInt24", ValueType::Signed, 9, -8388608, 8388607},
        {u"EInt32", ValueType::Signed, 11, -2147483647, 2147483647},
        {u"EFloat", ValueType::Floating, 40, -3.4e38, 3.4e38},
        {u"EDouble", ValueType::Floating, 310, -1.7e308, 1.7e308},
    };
    // m_type points into the table, which must therefore stay static.
    if (const auto* type = std::ranges::find(types, name, &ValueType::name); type != std::end(types))
        m_type = type;
}

void CNumericInputFilter::SetEditFormat(std::u16string_view format) {
    if (!Take(format, u'%'))
        return;
    // "%6.2f" splits into the width "6", the precision "2" and the rest "f". Nothing is stored
    // until the rest has proved readable, so a refused format leaves the old limits whole.
    const auto width = TakeDigits(format);
    if (format == u"d") {
        m_format = Format::Integer;
        SetLimit(m_integerWidth, width);
        return;
    }
    const bool hasPoint = Take(format, u'.');
    const auto precision = TakeDigits(format);
    if (format != u"f" || (hasPoint && precision.empty()))
        return;
    m_format = Format::Floating;
    SetLimit(m_floatingWidth, width);
    SetLimit(m_precision, precision);
}

bool CNumericInputFilter::Accepts(std::u16string_view before, char16_t character,
                                  std::u16string_view after) const {
    // Control characters such as backspace pass even without a type, or the field could not be
    // corrected.
    if (character < u' ')
        return true;
    if (!m_type)
        return false;

    std::u16string text = std::u16string(before).append(after);
    // Here the text still lacks the character; it is inserted only for the full check.
    if (CheckSignAndExponent(text, character))
        return true;
    text.insert(before.size(), 1, character);
    return CheckPattern(text) && ValueOr(false, [&] {
               // After "12" in an EInt8 field, "8" would make 128, which is above 127 and is
               // refused.
               const double number = CConversions::to_double(text);
               return number >= m_type->minimum && number <= m_type->maximum;
           });
}

bool CNumericInputFilter::CheckSignAndExponent(std::u16string_view text, char16_t character) const {
    // This is for a minus typed into an empty field. One typed in front of digits goes through the
    // full check as "-5" does.
    if (text.empty() && character == u'-')
        return m_type->kind != ValueType::Unsigned;
    if (m_type->kind != ValueType::Floating)
        return false;
    if (character == u'e' || character == u'E')
        return text.find_first_of(u"eE") == text.npos;
    // Lets "1e" grow into "1e-", which becomes a number only with the next digit.
    return character == u'-' && (text.ends_with(u'e') || text.ends_with(u'E'));
}

bool CNumericInputFilter::CheckPattern(std::u16string_view text) const {
    if (text.size() > m_type->maxLength)
        return false;

    // A whole number is nothing but its sign and its digits. Of a floating-point number only the digits
    // around the point are looked at: the conversion judges the rest.
    const bool floating = m_type->kind == ValueType::Floating;
    // Drops what precedes the first digit, such as a sign. Without any digit the search returns
    // npos, and the minimum keeps the removal within the text.
    if (floating)
        text.remove_prefix(std::min(text.find_first_of(DIGITS), text.size()));
    else if (m_type->kind == ValueType::Signed)
        Take(text, u'-');
    const auto whole = TakeDigits(text);
    if (whole.empty() || (!floating && !text.empty()))
        return false;
    const auto fraction = Take(text, u'.') ? TakeDigits(text) : std::u16string_view();

    switch (m_format) {
    case Format::Integer:
        return Fits(whole, m_integerWidth);
    case Format::Floating:
        // Under "%6.2f", "1234.567" fails because its three decimals exceed the precision of 2.
        return Fits(whole, m_floatingWidth) && Fits(fraction, m_precision);
    case Format::None:
        break;
    }
    return true;
}
