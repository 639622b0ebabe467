/*
 * Reads a parameter's flags from its control data into a list and two maps from mask to text.
 */
#include "ui/framework/descriptors/BitEnumParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"

void CBitEnumParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& controlData) {
    // Without clearing, reading again would add to the old flags.
    m_labels.clear();
    m_tooltips.clear();
    m_bits.clear();
    for (const auto& element : ListEntries(controlData, u"//BitEnumeratorList", u"./BitEnumerator")) {
        const CBitEnumerator bit(
            CGlobalUtilities::GetNodeValue(element, u"./@label"),
            CGlobalUtilities::GetNodeValue(element, u"./@tooltip"),
            CConversions::to_ulong(CGlobalUtilities::GetNodeValue(element, u"./@value")));
        // If a value occurs twice, the later texts win here, while m_bits keeps both entries.
        m_labels[bit.GetValue()] = bit.GetLabel();
        m_tooltips[bit.GetValue()] = bit.GetTooltip();
        m_bits.push_back(bit);
    }
}
