#include "platform/xml/SchemaCollection.h"

#include "platform/text/Format.h"
#include "platform/xml/SchemaValidator.h"

void IXMLDOMSchemaCollection::add(std::u16string_view namespaceURI, std::u16string_view path) {
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    if (!document.load(path))
        throw _com_error(
            E_FAIL, FormatText(u"Line %d: %s", {document.parseError().line, document.parseError().reason}));
    add(namespaceURI, document);
}

void IXMLDOMSchemaCollection::add(std::u16string_view namespaceURI, const IXMLDOMDocument2& document) {
    if (!document)
        throw _com_error(E_POINTER);
    m_schemas.insert_or_assign(
        std::u16string(namespaceURI),
        std::make_shared<const Xml::Schema>(Xml::ReadSchema(*document.Get(), namespaceURI)));
}

bool IXMLDOMSchemaCollection::Contains(std::u16string_view namespaceURI) const {
    return m_schemas.contains(namespaceURI);
}

IXMLDOMParseError IXMLDOMSchemaCollection::Validate(const IXMLDOMDocument2& document) const {
    if (!document)
        throw _com_error(E_POINTER);
    Xml::SchemaValidator validator(m_schemas);
    for (Xml::Node& child : document.Get()->children)
        if (child.type == NODE_ELEMENT)
            validator.Check(child);
    return validator.Error();
}
