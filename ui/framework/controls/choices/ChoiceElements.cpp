#include "ui/framework/controls/choices/ChoiceElements.h"

#include "ui/framework/utilities/GlobalUtilities.h"

namespace {
std::u16string Attribute(const IXMLDOMNode& element, std::u16string_view name) {
    return element.getAttribute(name).value_or(u"");
}
} // namespace

CChoiceCollection ReadChoiceCollection(const IXMLDOMNode& element) {
    CChoiceCollection choices;
    for (const auto& choice : element.selectNodes(u".//Choice"))
        choices.Add({Attribute(choice, u"caption"), Attribute(choice, u"tag")});
    return choices;
}

std::vector<CBitEnumerator> ReadBitEnumerators(const IXMLDOMNode& element) {
    std::vector<CBitEnumerator> flags;
    for (const auto& flag : element.selectNodes(u".//BitEnumerator"))
        flags.emplace_back(Attribute(flag, u"label"), Attribute(flag, u"tooltip"),
                           CGlobalUtilities::ToULong(Attribute(flag, u"value")));
    return flags;
}
