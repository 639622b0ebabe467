// XDR schemas by the namespace that documents name them with.
#pragma once

#include "platform/xml/Dom.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Xml {
class Schema;
}

/// Filled once, then shared by all documents on any thread.
class IXMLDOMSchemaCollection {
public:
    IXMLDOMSchemaCollection();
    ~IXMLDOMSchemaCollection();

    /// Reads a schema file and keeps it under the name. A file that is missing or no schema is a COM error
    /// whose description names the cause.
    void add(std::u16string_view namespaceURI, std::u16string_view path);
    bool Contains(std::u16string_view namespaceURI) const;
    size_t length() const { return m_schemas.size(); }

    /// Checks the tree against the schemas that its namespaces name and fills in declared defaults. Elements
    /// without a namespace, or whose namespace has no schema here, pass unchecked. Gives the first fault, or
    /// errorCode 0.
    IXMLDOMParseError Validate(const IXMLDOMDocument2& document) const;

private:
    std::map<std::u16string, std::unique_ptr<const Xml::Schema>, std::less<>> m_schemas;
};
