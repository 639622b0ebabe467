/*
 * Collects prefixes with their URIs and hands them to a document as its selection namespaces; also
 * creates the two shared managers on first use.
 */
#include "dtm/base/NamespaceManager.h"

#include "dtm/base/xml/FdtCommonNamespaceManager.h"
#include "dtm/base/xml/NullNamespaceManager.h"

void CNamespaceManager::SetSelectionNamespaces(IXMLDOMDocument2 document) const {
    // Until AddNamespace has been called there is no map, and the document keeps its current
    // setting.
    if (document && m_uris)
        document.putref_selectionNamespaces(m_uris);
}

void CNamespaceManager::AddNamespace(std::u16string_view prefix, std::u16string_view uri) {
    const auto uris = std::make_shared<SelectionNamespaces>(m_uris ? *m_uris : SelectionNamespaces());
    uris->insert_or_assign(std::u16string(prefix), std::u16string(uri));
    m_uris = uris;
}

const INamespaceManager& NullNamespaces() {
    static const CNullNamespaceManager none;
    return none;
}

const INamespaceManager& FdtNamespaces() {
    static const CFdtCommonNamespaceManager common;
    return common;
}
