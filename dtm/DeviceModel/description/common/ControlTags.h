// Finding the controls in layout descriptions and control lists. Each carries a `tag`: a parameter's id or a
// method's name.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>
#include <optional>
#include <string_view>

/// The `GenericView` with that `viewId`; empty when the layout has none.
IXMLDOMNode FindGenericView(const IXMLDOMNode& layout, std::u16string_view viewId);
/// The elements with a tag below the view, in document order; none for an empty node.
IXMLDOMNodeList GetControlsOfView(const IXMLDOMNode& view);
/// The same for one view of a layout description. Throws for a text that does not load.
IXMLDOMNodeList LoadControlsOfView(std::u16string_view layout, int32_t viewId);
/// The `Control` elements of a `ListOfControls`. Throws for a text that does not load.
IXMLDOMNodeList LoadControlList(std::u16string_view controlList);

/// Empty for a control without one.
std::u16string GetControlTag(const IXMLDOMNode& control);
/// Nothing when the tag is no unsigned decimal number.
std::optional<int32_t> GetControlParameterId(const IXMLDOMNode& control);
