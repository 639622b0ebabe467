// Compares XML trees by their attributes.
#pragma once

#include "platform/xml/Dom.h"

class CXMLComparer {
public:
    /// True when both trees have the same attributes at the same places. The order of attributes and of
    /// sibling elements, namespace declarations and texts of elements do not count.
    static bool IsEqual(const IXMLDOMNode& a, const IXMLDOMNode& b);
};
