// Checks that an entry is a number within a range.
#pragma once

#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/Registrations.h"
#include "ui/framework/validators/IValidator.h"

#include <limits>

/// Exists for int64_t, uint64_t and double.
template <class Number>
class CValidatorNumericRange final : public IValidator {
    using Traits = std::numeric_limits<Number>;

public:
    /// Both bounds are acceptable values.
    struct Limits {
        Number minimum = Traits::has_infinity ? -Traits::infinity() : Traits::lowest();
        Number maximum = Traits::has_infinity ? Traits::infinity() : Traits::max();
        /// When it is above 0, a whole number must be a multiple of it, counted from 0.
        Number step = 0;
    };

    /// The registrations must outlive the validator. Without a text provider the messages are empty.
    CValidatorNumericRange(const Limits& limits, const CRegistrations<ITextResource>& textProviders)
        : m_limits(limits)
        , m_textProviders(textProviders) {}

    bool Validate(const Variant& value) override;
    std::u16string GetErrorText() const override { return m_message; }

    /// Throws for a text that is not entirely a number of this type.
    static Number ToNumber(std::u16string_view text);

private:
    /// Keeps the message, with the limits in place of its placeholders, and answers false.
    bool Refuse(TextId reason);

    Limits m_limits;
    const CRegistrations<ITextResource>& m_textProviders;
    std::u16string m_message;
};
