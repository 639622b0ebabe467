// Texts of the current language in place of the keys that a document holds.
#pragma once

#include "platform/xml/Dom.h"

class CTranslator {
public:
    /// Every attribute value "{KEY}" of the node's whole document becomes the text of KEY. An empty node is
    /// ErrorCode::InvalidArgument.
    static void TranslateAttributeValues(const IXMLDOMNode& node);
    /// The same for one attribute.
    static void TranslateAttributeValue(IXMLDOMNode& attribute);
};
