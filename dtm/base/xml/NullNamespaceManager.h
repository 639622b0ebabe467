// A namespace manager without prefixes.
#pragma once

#include "dtm/base/xml/INamespaceManager.h"

/// Queries then use the prefixes that the document itself declares.
class CNullNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2) const override {}
    void AddNamespace(std::u16string_view, std::u16string_view) override {}
};
