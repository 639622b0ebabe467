// XDR schemas by namespace URI.
#pragma once

#include "platform/xml/Dom.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Xml {
struct Schema;
}

/// Filled once, then shared by all documents on any thread. A copy shares the schemas: it can grow while
/// documents use the original.
class IXMLDOMSchemaCollection {
public:
    /// Reads a schema file and keeps it under the URI. A missing file or an invalid schema throws a COM error
    /// whose description names the cause.
    void add(std::u16string_view namespaceURI, std::u16string_view path);
    /// The same from a document; later changes to it change nothing here.
    void add(std::u16string_view namespaceURI, const IXMLDOMDocument2& document);
    bool Contains(std::u16string_view namespaceURI) const;
    size_t length() const { return m_schemas.size(); }

    /// Checks the tree against the schemas that its namespaces name and fills in declared defaults. Elements
    /// without a namespace, or whose namespace has no schema here, pass unchecked. Returns the first fault,
    /// or errorCode 0.
    IXMLDOMParseError Validate(const IXMLDOMDocument2& document) const;

private:
    std::map<std::u16string, std::shared_ptr<const Xml::Schema>, std::less<>> m_schemas;
};
