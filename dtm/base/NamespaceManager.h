// A namespace manager with prefixes of your choice, and the two managers that the process shares.
#pragma once

#include "dtm/base/xml/INamespaceManager.h"

#include <map>
#include <string>
#include <string_view>

class CNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2 document) const override;
    void AddNamespace(std::u16string_view prefix, std::u16string_view uri) override;

private:
    std::map<std::u16string, std::u16string> m_uris;
    std::u16string m_declarations;
};

/// No prefixes: queries use those that the document itself declares.
const INamespaceManager& NullNamespaces();
/// The fixed prefixes of FDT documents.
const INamespaceManager& FdtNamespaces();
