/*
 * Puts a numeric filter in front of the text field: control data set its type, and each typed
 * character is judged together with the text around the selection.
 */
#include "ui/framework/controls/fields/FdtNumericControl.h"

#include "dtm/base/StringUtilities.h"
#include "platform/windows/controls/Edit.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <algorithm>

void CFdtNumericControl::ApplyControlData(const IXMLDOMNode& controlData) {
    if (const auto type = controlData.getAttribute(u"valueType"))
        SetValueType(*type);
    // A display format pads with blanks, beside which no digit could be typed.
    const auto value = CStringUtilities::Trim(controlData.getAttribute(u"value").value_or(u""));
    // Written back into the node, because the base class reads the value from there.
    CGlobalUtilities::SetAttributeValue(controlData, {}, u"value", value);
    CFdtTextControl::ApplyControlData(controlData);
}

bool CFdtNumericControl::AcceptsCharacter(char16_t character) const {
    const std::u16string text = GetWindowText(Handle());
    const TextSelection selection = CEdit(Handle()).GetSel();
    const auto [start, end] = std::minmax(selection.start, selection.end);
    // With "34" selected in "12345", the filter gets "12" and "5".
    return m_filter.Accepts(text.substr(0, start), character, text.substr(end));
}
