/*
 * Converts numbers, reads and writes XML by path, and looks up the module folder and registry
 * strings for the whole framework. Nothing is kept between calls. Unreadable XML, a path without a
 * match and a missing registry value come back as an empty result, a default or false, so callers
 * test what they get.
 */
#include "ui/framework/utilities/GlobalUtilities.h"

#include "dtm/base/Conversions.h"
#include "platform/files/Files.h"

#include <algorithm>
#include <cmath>
#include <limits>

uint32_t CGlobalUtilities::ToULong(std::u16string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(u" \t\n\v\f\r"), text.size()));
    const bool negative = text.starts_with(u'-');
    if (negative || text.starts_with(u'+'))
        text.remove_prefix(1);

    constexpr uint32_t highest = std::numeric_limits<uint32_t>::max();
    uint64_t number = 0;
    // Checking after each digit keeps the sum far below the 64-bit limit, however long the text
    // is. The cap is applied before the sign counts, so "-4294967296" gives 4294967295 too.
    for (const char16_t digit : text.substr(0, text.find_first_not_of(u"0123456789"))) {
        number = number * 10 + (digit - u'0');
        if (number > highest)
            return highest;
    }
    return static_cast<uint32_t>(negative ? 0 - number : number);
}

std::u16string CGlobalUtilities::ULongToString(uint32_t value) {
    return CConversions::ulong_to_string(value);
}

// Scales one digit further than asked, adds 5 away from zero and cuts that digit off: -2.5 with 0
// decimals becomes -25, then -30, then -3; 1250 with -2 decimals becomes 125, 130, 13 and at last
// 1300.
double CGlobalUtilities::RoundToDecimals(double value, int decimals) {
    const double withOneMoreDigit = value * std::pow(10.0, decimals + 1);
    return std::trunc((withOneMoreDigit + (value < 0 ? -5 : 5)) / 10) / std::pow(10.0, decimals);
}

IXMLDOMDocument2 CGlobalUtilities::LoadXMLFromString(std::u16string_view text) {
    auto document = IXMLDOMDocument2::Create();
    return document.loadXML(text) ? document : IXMLDOMDocument2();
}

IXMLDOMDocument2 CGlobalUtilities::LoadXMLFromFile(std::u16string_view path) {
    auto document = IXMLDOMDocument2::Create();
    return document.load(path) ? document : IXMLDOMDocument2();
}

std::u16string CGlobalUtilities::GetNodeValue(const IXMLDOMNode& node, std::u16string_view path,
                                              std::u16string_view defaultText) {
    const auto found = node.selectSingleNode(path);
    // A selected node that has no value of its own, such as an element, gives an empty text and
    // not the default.
    return found ? found.nodeValue().value_or(u"") : std::u16string(defaultText);
}

bool CGlobalUtilities::SetNodeValue(const IXMLDOMNode& node, std::u16string_view path,
                                    std::u16string_view value) {
    auto found = node.selectSingleNode(path);
    if (!found)
        return false;
    found.put_nodeValue(value);
    return true;
}

bool CGlobalUtilities::SetAttributeValue(const IXMLDOMNode& node, std::u16string_view path,
                                         std::u16string_view name, std::u16string_view value) {
    auto element = node && !path.empty() ? node.selectSingleNode(path) : node;
    if (!element.IsElement())
        return false;
    element.setAttribute(name, value);
    return true;
}

void CGlobalUtilities::ReplaceChildren(const IXMLDOMNode& target, const IXMLDOMNode& source) {
    // The copy comes first: the source may be the target itself.
    const auto copy = source.cloneNode(true);
    for (const auto& child : target.childNodes())
        target.removeChild(child);
    for (const auto& child : copy.childNodes())
        target.appendChild(child);
}

std::u16string CGlobalUtilities::GetModuleDirectory() {
    // Its address lies in the module that contains this code, which tells that module apart from
    // the program that loaded it.
    static const char inThisModule = 0;
    return FolderOfModule(&inThisModule);
}

std::u16string CGlobalUtilities::ReadRegistryString(HKEY root, std::u16string_view key,
                                                    std::u16string_view name) {
    constexpr size_t longest = 255;
    const auto value = RegQueryValue(root, key, name);
    // The length is tested before the cut at the first null character, so what follows the null
    // counts towards the 255.
    return value && value->size() <= longest ? value->substr(0, value->find(u'\0')) : u"";
}
