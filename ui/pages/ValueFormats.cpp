#include "ui/pages/ValueFormats.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/text/Format.h"
#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>

double NumberOrZero(std::u16string_view text) {
    size_t end = 0;
    return ValueOr(0.0, [&] { return CConversions::to_double_prefix(text, end); });
}

namespace ValueFormats {

std::u16string Trimmed(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    return CStringUtilities::Trim(value);
}

std::u16string TrimmedLeft(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    return CStringUtilities::TrimLeft(value);
}

std::u16string PlainNumber(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    return CConversions::double_to_string(NumberOrZero(value));
}

std::u16string ShortNumber(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    constexpr size_t Longest = 12;
    if (value.size() <= Longest)
        return std::u16string(value);
    // Seven digits are all that the device's numbers have.
    return FormatText(u"%.7g", {NumberOrZero(value)});
}

std::u16string ChoiceCaption(std::u16string_view value, const IXMLDOMNode& controlData) {
    CChoiceCollection choices = ReadChoiceCollection(controlData);
    return choices.GetAt(choices.SelectByTag(CStringUtilities::Trim(value))).GetCaption();
}

std::u16string MonthDayYear(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    const auto takeField = [&value] {
        const size_t dash = value.find(u'-');
        if (dash == std::u16string_view::npos)
            return std::u16string();
        std::u16string field(value.substr(0, dash));
        value.remove_prefix(std::min(value.find_first_not_of(u'-', dash), value.size()));
        return field;
    };
    const std::u16string year = takeField();
    const std::u16string month = takeField();
    return month + u'/' + std::u16string(value) + u'/' + year;
}

} // namespace ValueFormats
