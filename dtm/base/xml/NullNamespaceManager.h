// A namespace manager without prefixes.
#pragma once

#include "dtm/base/xml/INamespaceManager.h"

/// Installs nothing: queries go by the prefixes that the document itself uses.
class CNullNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2) const override {}
    void AddNamespace(std::u16string_view, std::u16string_view) override {}
};
