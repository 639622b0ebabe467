#include "dtm/documents/Elements.h"

namespace {
IXMLDOMNode NewElement(const IXMLDOMNode& parent, std::u16string_view name, Attributes attributes) {
    const IXMLDOMDocument2 document = parent.ownerDocument();
    const bool hasPrefix = name.find(u':') != std::u16string_view::npos;
    IXMLDOMNode element = hasPrefix ? document.createElement(name)
                                    : document.createNode(NODE_ELEMENT, name, parent.namespaceURI());
    SetAttributes(element, attributes);
    return element;
}
} // namespace

void SetAttributes(IXMLDOMNode element, Attributes attributes) {
    for (const auto& [name, value] : attributes)
        element.setAttribute(name, value);
}

IXMLDOMNode AddElement(const IXMLDOMNode& parent, std::u16string_view name, Attributes attributes,
                       ChildPosition position) {
    return AddChildNode(parent, NewElement(parent, name, attributes), ChildSource::Move, position);
}

IXMLDOMNode InsertElement(const IXMLDOMNode& parent, std::initializer_list<std::u16string_view> predecessors,
                          std::u16string_view name, Attributes attributes) {
    IXMLDOMNode element = NewElement(parent, name, attributes);
    InsertChildInOrder(parent, element, predecessors);
    return element;
}

void RemoveElement(const IXMLDOMNode& node, std::u16string_view pattern) {
    if (const IXMLDOMNode element = node.selectSingleNode(pattern))
        CXMLUtilities::RemoveXMLElement(element);
}
