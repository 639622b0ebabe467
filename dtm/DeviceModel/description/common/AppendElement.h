// Building documents element by element.
#pragma once

#include "platform/xml/Dom.h"

#include <initializer_list>
#include <string_view>

struct ElementAttribute {
    std::u16string_view name;
    std::u16string_view value;
};

/// Sets them in their order; the attributes that the element lacks come last.
void SetAttributes(IXMLDOMNode& element, std::initializer_list<ElementAttribute> attributes);
/// Gives the new last child of the parent element.
IXMLDOMNode AppendElement(const IXMLDOMNode& parent, std::u16string_view name,
                          std::initializer_list<ElementAttribute> attributes = {});
