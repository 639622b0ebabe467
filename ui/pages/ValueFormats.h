// The forms in which pages show a value, where that is not the DTM's own. See CFieldControl::SetValueFormat.
#pragma once

#include <string>
#include <string_view>

class IXMLDOMNode;

/// The number that the text begins with; 0 without one.
double NumberOrZero(std::u16string_view text);

namespace ValueFormats {

/// Without the blanks with which the device fills its texts.
std::u16string Trimmed(std::u16string_view value, const IXMLDOMNode& controlData);
std::u16string TrimmedLeft(std::u16string_view value, const IXMLDOMNode& controlData);
/// Without trailing zeros: "0.50" becomes "0.5".
std::u16string PlainNumber(std::u16string_view value, const IXMLDOMNode& controlData);
/// A long number loses decimals, so that a narrow field never cuts off its sign or its first digits.
std::u16string ShortNumber(std::u16string_view value, const IXMLDOMNode& controlData);
/// Empty for a value that is none of the choices.
std::u16string ChoiceCaption(std::u16string_view value, const IXMLDOMNode& controlData);
/// "2006-05-17" becomes "05/17/2006".
std::u16string MonthDayYear(std::u16string_view value, const IXMLDOMNode& controlData);

} // namespace ValueFormats
