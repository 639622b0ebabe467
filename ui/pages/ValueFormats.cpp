#include "ui/pages/ValueFormats.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/text/Format.h"
#include "platform/xml/Dom.h"
#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>

namespace {
/// The last part holds all that is left; parts that are missing are empty.
std::array<std::u16string, 3> SplitDate(std::u16string_view text, char16_t separator) {
    std::array<std::u16string, 3> parts;
    for (std::u16string& part : parts) {
        const size_t end = &part == &parts.back() ? text.size() : std::min(text.find(separator), text.size());
        part = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}
} // namespace

std::optional<double> ToNumber(std::u16string_view text) {
    size_t end = 0;
    return ValueOr(std::optional<double>(), [&] { return CConversions::to_double_prefix(text, end); });
}

std::u16string VersionNumber(std::u16string_view hardwareRevision, std::u16string_view softwareRevision) {
    return FormatText(u"%.3f", {NumberOrZero(hardwareRevision) + NumberOrZero(softwareRevision) / 100});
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
    constexpr int SignificantDigits = 7;
    const double number = NumberOrZero(value);
    const double size = std::abs(number);
    if (size < 10 || !std::isfinite(size))
        return std::u16string(value);
    // Fixed decimals as long as there are any, so that a live value keeps its width.
    const int decimals = SignificantDigits - 1 - static_cast<int>(std::log10(size));
    return FormatText(decimals > 0 ? FormatText(u"%%.%df", {decimals}) : u"%.7g", {number});
}

std::u16string Measurement(std::u16string_view value, const IXMLDOMNode& controlData) {
    return controlData.getAttribute(u"available") == u"0" ? std::u16string(NoNumber)
                                                          : ShortNumber(value, controlData);
}

std::u16string ChoiceCaption(std::u16string_view value, const IXMLDOMNode& controlData) {
    CChoiceCollection choices = ReadChoiceCollection(controlData);
    const int index = choices.SelectByTag(CStringUtilities::Trim(value));
    return index < 0 ? std::u16string(value) : choices.GetAt(index).GetCaption();
}

std::u16string MonthDayYear(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    const auto [year, month, day] = SplitDate(value, u'-');
    const double number = NumberOrZero(month);
    return number >= 1 && number <= 12 ? month + u'/' + day + u'/' + year : u"";
}

std::u16string YearMonthDay(std::u16string_view entry) {
    const auto [month, day, year] = SplitDate(CStringUtilities::Trim(entry), u'/');
    const auto number = [](std::u16string_view part) { return CGlobalUtilities::ToULong(part); };
    const bool exists =
        (std::chrono::year(static_cast<int>(number(year))) / number(month) / number(day)).ok();
    return exists && year.size() == 4 ? year + u'-' + month + u'-' + day : std::u16string(entry);
}

} // namespace ValueFormats
