/*
 * Checks an entry in steps: it must read as a number, lie within the limits and, for whole
 * numbers, fit the step. The first failure decides the message, which is built at once and kept
 * until the next check. One template serves the three number types; the conversions from and to
 * text are written for each type.
 */
#include "ui/framework/validators/ValidatorNumericRange.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/com/Variant.h"
#include "ui/framework/utilities/Guard.h"

#include <optional>
#include <stdexcept>

namespace {
std::u16string ToText(int64_t number) { return CConversions::int64_to_string(number); }
std::u16string ToText(uint64_t number) { return CConversions::uint64_to_string(number); }
std::u16string ToText(double number) { return CConversions::double_to_string(number); }
} // namespace

template <>
int64_t CValidatorNumericRange<int64_t>::ToNumber(std::u16string_view text) {
    const int64_t number = CConversions::to_int64(text);
    // The conversion ignores what follows the digits: "12a" and "1.5" would pass as 12 and 1.
    constexpr std::u16string_view digits = u"0123456789";
    // The search starts at the first digit, so a sign before it is left to the conversion above:
    // "-12" passes this test, "12-" throws.
    const size_t start = text.find_first_of(digits);
    if (start == text.npos || text.find_first_not_of(digits, start) != text.npos)
        throw std::runtime_error("Input format is not valid");
    return number;
}

template <>
uint64_t CValidatorNumericRange<uint64_t>::ToNumber(std::u16string_view text) {
    return CConversions::to_uint64(text);
}

template <>
double CValidatorNumericRange<double>::ToNumber(std::u16string_view text) {
    return CConversions::to_double(text);
}

template <class Number>
bool CValidatorNumericRange<Number>::Validate(const Variant& value) {
    m_message.clear();
    const auto number =
        ValueOr(std::optional<Number>(), [&] { return ToNumber(CStringUtilities::Trim(value.Text())); });
    if (!number)
        return Refuse(Traits::is_integer ? TextId::NotAWholeNumber : TextId::NotAFloatingNumber);
    if (*number < m_limits.minimum || *number > m_limits.maximum)
        return Refuse(TextId::NumberOutOfRange);
    if constexpr (Traits::is_integer) {
        // Testing for a step above 0 also keeps the remainder from dividing by zero. With a
        // minimum of 3 and a step of 5, the entry 3 is refused and 5 passes.
        if (m_limits.step > 0 && *number % m_limits.step != 0)
            return Refuse(TextId::NotAMultipleOfStep);
    }
    return true;
}

template <class Number>
bool CValidatorNumericRange<Number>::Refuse(TextId reason) {
    // Without a provider the message stays empty, as Validate left it, and the value is refused
    // all the same.
    if (const auto* texts = m_textProviders.Current()) {
        m_message = CStringUtilities::Replace(texts->GetTextById(reason), u"{min}", ToText(m_limits.minimum));
        m_message = CStringUtilities::Replace(m_message, u"{max}", ToText(m_limits.maximum));
        m_message = CStringUtilities::Replace(m_message, u"{step}", ToText(m_limits.step));
    }
    return false;
}

// The member bodies live in this file, so other files can link only against the types named here.
template class CValidatorNumericRange<int64_t>;
template class CValidatorNumericRange<uint64_t>;
template class CValidatorNumericRange<double>;
