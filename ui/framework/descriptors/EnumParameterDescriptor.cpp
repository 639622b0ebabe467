/*
 * Reads the choices of an enumeration and finds the one that matches the present value. Each load
 * rebuilds the ordered list and both maps by tag from the same entries, so they must be filled
 * together.
 */
#include "ui/framework/descriptors/EnumParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>

void CEnumParameterDescriptor::Load(std::u16string_view description) {
    // Covers only the reading: Refresh checks its COM call before it gets here, so a failed call
    // still throws.
    Guarded([&] { CParameterDescriptor::Load(description); });
}

int32_t CEnumParameterDescriptor::GetSelectedIndex() const {
    if (m_choices.empty())
        return 0;
    // Converted from unsigned like the tags below, so 4294967295 becomes -1 on both sides and
    // still matches.
    const auto value = static_cast<int32_t>(CConversions::to_uint(GetValue()));
    const auto found = std::ranges::find(m_choices, value, &ChoiceEntry::tag);
    return found == m_choices.end() ? 0 : static_cast<int32_t>(found - m_choices.begin());
}

void CEnumParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& controlData) {
    m_captions.clear();
    m_tooltips.clear();
    m_choices.clear();
    for (const auto& element : ListEntries(controlData, u"//ChoiceCollection", u"./Choice")) {
        // A malformed tag throws here, before its choice is stored; the choices before it stay.
        const uint32_t tag = CConversions::to_ulong(CGlobalUtilities::GetNodeValue(element, u"./@tag"));
        const ChoiceEntry choice{.caption = CGlobalUtilities::GetNodeValue(element, u"./@caption"),
                                 .tooltip = CGlobalUtilities::GetNodeValue(element, u"./@tooltip"),
                                 .tag = static_cast<int32_t>(tag)};
        m_captions[choice.tag] = choice.caption;
        m_tooltips[choice.tag] = choice.tooltip;
        m_choices.push_back(choice);
    }
}
