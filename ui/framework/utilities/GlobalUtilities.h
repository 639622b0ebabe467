// Small functions that the framework, its controls and the pages share.
#pragma once

#include "platform/com/Registry.h"
#include "platform/xml/Dom.h"

#include <cstdint>

/// A missing node or file is no error here. An empty node to start from is: it throws the COM error
/// E_POINTER. The paths are patterns of platform/xml/Pattern.h, and text from outside never goes into one.
class CGlobalUtilities {
public:
    CGlobalUtilities() = delete;

    /// Never fails: reads the leading decimal number and gives 0 without one, 4294967295 on overflow. A minus
    /// sign wraps around, so that "-1" is -1 again as a signed number.
    static uint32_t ToULong(std::u16string_view text);
    static std::u16string ULongToString(uint32_t value);
    /// Halves round away from zero. The decimals may be negative.
    static double RoundToDecimals(double value, int decimals);

    /// Neither validates. The document is empty when the text is not well-formed.
    static IXMLDOMDocument2 LoadXMLFromString(std::u16string_view text);
    static IXMLDOMDocument2 LoadXMLFromFile(std::u16string_view path);

    /// The value of the first attribute that the path selects, even an empty one; without one, the default.
    static std::u16string GetNodeValue(const IXMLDOMNode& node, std::u16string_view path,
                                       std::u16string_view defaultText = {});
    /// Changes the first attribute that the path selects; false without one.
    static bool SetNodeValue(const IXMLDOMNode& node, std::u16string_view path, std::u16string_view value);
    /// Changes or creates an attribute of the element that the path selects, or of the node itself for an
    /// empty path. False without a node or an element.
    static bool SetAttributeValue(const IXMLDOMNode& node, std::u16string_view path, std::u16string_view name,
                                  std::u16string_view value);
    /// The target gets copies of the source's children in place of its own.
    static void ReplaceChildren(const IXMLDOMNode& target, const IXMLDOMNode& source);

    /// The folder of the control's own module, ending in "\"; empty when it is unknown.
    static std::u16string GetModuleDirectory();
    /// Empty when the key or the value is missing, or the value has more than 255 characters.
    static std::u16string ReadRegistryString(HKEY root, std::u16string_view key, std::u16string_view name);
};
