// The namespace prefixes that queries on a document may use.
#pragma once

#include "platform/xml/Dom.h"

#include <string_view>

/// Passed to the XML loader, which installs the prefixes on the new document.
class INamespaceManager {
public:
    virtual ~INamespaceManager() = default;
    virtual void SetSelectionNamespaces(IXMLDOMDocument2 document) const = 0;
    /// An existing prefix gets the new URI.
    virtual void AddNamespace(std::u16string_view prefix, std::u16string_view uri) = 0;
};
