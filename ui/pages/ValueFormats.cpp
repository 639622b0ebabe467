#include "ui/pages/ValueFormats.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/text/Format.h"
#include "platform/windows/controls/DateTimePicker.h"
#include "platform/xml/Dom.h"
#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/utilities/Guard.h"

#include <cmath>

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

std::u16string ShortDate(std::u16string_view value, const IXMLDOMNode& /*controlData*/) {
    const auto date = ParseShortDate(value);
    return date ? ShortDateText(*date) : u"";
}

std::optional<std::u16string> YearMonthDay(std::u16string_view entry) {
    const auto date = ParseShortDate(entry);
    if (!date)
        return std::nullopt;
    return FormatText(u"%04d-%02d-%02d", {date->wYear, date->wMonth, date->wDay});
}

} // namespace ValueFormats

std::u16string MonthDayYear(const SYSTEMTIME& date) {
    return FormatText(u"%02d/%02d/%04d", {date.wMonth, date.wDay, date.wYear});
}
