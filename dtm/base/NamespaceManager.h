// A namespace manager with prefixes of your choice, and the two managers that the process shares.
#pragma once

#include "dtm/base/xml/INamespaceManager.h"

#include <memory>
#include <string_view>

class CNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2 document) const override;
    void AddNamespace(std::u16string_view prefix, std::u16string_view uri) override;

private:
    /// Shared with the documents, and so replaced rather than changed.
    std::shared_ptr<const SelectionNamespaces> m_uris;
};

/// No prefixes: queries use those that the document itself declares.
const INamespaceManager& NullNamespaces();
/// The fixed prefixes of FDT documents.
const INamespaceManager& FdtNamespaces();
