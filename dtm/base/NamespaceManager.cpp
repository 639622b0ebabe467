#include "dtm/base/NamespaceManager.h"

#include "dtm/base/xml/FdtCommonNamespaceManager.h"
#include "dtm/base/xml/NullNamespaceManager.h"

void CNamespaceManager::SetSelectionNamespaces(IXMLDOMDocument2 document) const {
    if (!document || m_declarations.empty())
        return;
    try {
        document.setSelectionNamespaces(m_declarations);
    } catch (const _com_error&) {
        // The document is still usable without the prefixes.
    }
}

void CNamespaceManager::AddNamespace(std::u16string_view prefix, std::u16string_view uri) {
    m_uris.insert_or_assign(std::u16string(prefix), std::u16string(uri));
    m_declarations.clear();
    for (const auto& [known, knownUri] : m_uris)
        m_declarations.append(u"xmlns:").append(known).append(u"='").append(knownUri).append(u"' ");
}

const INamespaceManager& NullNamespaces() {
    static const CNullNamespaceManager none;
    return none;
}

const INamespaceManager& FdtNamespaces() {
    static const CFdtCommonNamespaceManager common;
    return common;
}
