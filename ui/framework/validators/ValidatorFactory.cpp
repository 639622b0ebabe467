/*
 * Turns the `Validator` child of a layout element into a validator object, choosing the number
 * type from the child's type and the element's value type. Kinds that are not built in go to the
 * custom factory that was registered last and is still alive. Range validators keep a reference to
 * the shared list of text providers, so they look up a message when an entry is refused, not when
 * they are built.
 */
#include "ui/framework/validators/ValidatorFactory.h"

#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/validators/ValidatorNumericRange.h"

#include <algorithm>

namespace {
bool IsUnsigned(std::u16string_view valueType) {
    constexpr std::u16string_view names[] = {u"EUInt8",  u"EUInt16", u"EUInt24", u"EUInt32",
                                             u"EUInt40", u"EUInt48", u"EUInt56", u"EUInt64"};
    return std::ranges::find(names, valueType) != std::end(names);
}

template <class Number>
std::unique_ptr<IValidator> CreateRange(const IXMLDOMNode& description,
                                        const CRegistrations<ITextResource>& textProviders) {
    using Validator = CValidatorNumericRange<Number>;
    typename Validator::Limits limits;
    // An absent or empty attribute leaves the default limit. One that ToNumber refuses throws out
    // of here, and the guard in CreateValidator then gives null instead of a validator with half
    // its limits.
    const auto read = [&](std::u16string_view path, Number& limit) {
        if (const auto text = CGlobalUtilities::GetNodeValue(description, path); !text.empty())
            limit = Validator::ToNumber(text);
    };
    read(u"./@min", limits.minimum);
    read(u"./@max", limits.maximum);
    if constexpr (std::is_integral_v<Number>)
        read(u"./@step", limits.step);
    return std::make_unique<Validator>(limits, textProviders);
}
} // namespace

CValidatorFactory& CValidatorFactory::Instance() {
    static CValidatorFactory factory;
    return factory;
}

std::unique_ptr<IValidator> CValidatorFactory::CreateValidator(const IXMLDOMNode& element) const {
    return Guarded(std::unique_ptr<IValidator>(), [&]() -> std::unique_ptr<IValidator> {
        const auto description = element.selectSingleNode(u"./Validator");
        if (!description)
            return nullptr;
        const auto type = CGlobalUtilities::GetNodeValue(description, u"./@type");
        if (type == u"numericRange_double")
            return CreateRange<double>(description, m_textProviders);
        if (type == u"numericRange") {
            // A value type outside the list, or none at all, means signed.
            if (IsUnsigned(CGlobalUtilities::GetNodeValue(element, u"./@valueType")))
                return CreateRange<uint64_t>(description, m_textProviders);
            return CreateRange<int64_t>(description, m_textProviders);
        }
        // A missing type arrives here too, as an empty text.
        auto* custom = m_customFactories.Current();
        return custom ? custom->CreateValidator(element) : nullptr;
    });
}
