// The forms in which pages show a value, where that is not the DTM's own. See CFieldControl::SetValueFormat.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class IXMLDOMNode;
struct SYSTEMTIME;

/// The number that the text begins with.
std::optional<double> ToNumber(std::u16string_view text);
inline double NumberOrZero(std::u16string_view text) { return ToNumber(text).value_or(0); }

/// Stands for a measurement that is no number or is not known, as in the DTM's own texts.
constexpr std::u16string_view NoNumber = u"-/-";

/// The only revision of the transmitter that tells its firmware version as a text.
constexpr std::u16string_view RevisionWithFirmwareText = u"3";
/// The firmware version of the other revisions: 1 and 5 give "1.050".
std::u16string VersionNumber(std::u16string_view hardwareRevision, std::u16string_view softwareRevision);

namespace ValueFormats {

/// Without the blanks with which the device fills its texts.
std::u16string Trimmed(std::u16string_view value, const IXMLDOMNode& controlData);
std::u16string TrimmedLeft(std::u16string_view value, const IXMLDOMNode& controlData);
/// Without trailing zeros: "0.50" becomes "0.5".
std::u16string PlainNumber(std::u16string_view value, const IXMLDOMNode& controlData);
/// Rounded to the seven digits that the device's numbers have: "249.966324" becomes "249.9663".
std::u16string ShortNumber(std::u16string_view value, const IXMLDOMNode& controlData);
/// A ShortNumber without a state icon: NoNumber while the value is not available.
std::u16string Measurement(std::u16string_view value, const IXMLDOMNode& controlData);
/// A value that is none of the choices is shown as it is.
std::u16string ChoiceCaption(std::u16string_view value, const IXMLDOMNode& controlData);
/// "2006-05-17" in the order of the user's country. Empty for a date that does not exist, as in a transmitter
/// in which none was ever set.
std::u16string ShortDate(std::u16string_view value, const IXMLDOMNode& controlData);

/// For entries: a date in that order becomes "2006-05-17".
std::optional<std::u16string> YearMonthDay(std::u16string_view entry);

} // namespace ValueFormats

/// The date in the activity log and in CSV files, which know no country: "05/17/2006".
std::u16string MonthDayYear(const SYSTEMTIME& date);
