// Building documents element by element.
#pragma once

#include "dtm/base/xml/XMLUtilities.h"

#include <initializer_list>
#include <string_view>
#include <utility>

using Attributes = std::initializer_list<std::pair<std::u16string_view, std::u16string_view>>;

/// Sets or creates each attribute, in this order.
void SetAttributes(IXMLDOMNode element, Attributes attributes);

/// Adds a new element as the parent's last or first child and returns it. A name without a prefix joins the
/// parent's namespace; a prefix means what the document declares.
IXMLDOMNode AddElement(const IXMLDOMNode& parent, std::u16string_view name, Attributes attributes = {},
                       ChildPosition position = ChildPosition::Last);

/// The same, placed behind the leading children that have one of the predecessors' names.
IXMLDOMNode InsertElement(const IXMLDOMNode& parent, std::initializer_list<std::u16string_view> predecessors,
                          std::u16string_view name, Attributes attributes = {});

/// Removes the first element that the pattern selects, if there is one.
void RemoveElement(const IXMLDOMNode& node, std::u16string_view pattern);
