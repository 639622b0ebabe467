#include "dtm/DeviceModel/description/common/AppendElement.h"

void SetAttributes(IXMLDOMNode& element, std::initializer_list<ElementAttribute> attributes) {
    for (const auto& [name, value] : attributes)
        element.setAttribute(name, value);
}

IXMLDOMNode AppendElement(const IXMLDOMNode& parent, std::u16string_view name,
                          std::initializer_list<ElementAttribute> attributes) {
    IXMLDOMNode element = parent.appendChild(parent.ownerDocument().createElement(name));
    SetAttributes(element, attributes);
    return element;
}
