#include "dtm/base/NamespaceManager.h"

#include <utility>

namespace {

struct Prefix {
    std::u16string_view prefix;
    std::u16string_view uri;
};

constexpr Prefix FdtPrefixes[] = {
    {u"fdt", u"x-schema:FDTDataTypesSchema.xml"},          {u"dtmInfo", u"x-schema:DTMInformationSchema.xml"},
    {u"fdtvers", u"x-schema:DTMInformationSchema.xml"},    {u"dtminfo", u"x-schema:DTMInformationSchema.xml"},
    {u"fdtinfo", u"x-schema:DTMInformationSchema.xml"},    {u"appId", u"x-schema:FDTApplicationIdSchema.xml"},
    {u"fdtappid", u"x-schema:FDTApplicationIdSchema.xml"}, {u"func", u"x-schema:DTMFunctionsSchema.xml"},
    {u"ops", u"x-schema:FDTOperationPhaseSchema.xml"},
};

void AppendDeclaration(std::u16string& declarations, const Prefix& added) {
    declarations.append(u"xmlns:").append(added.prefix).append(u"='").append(added.uri).append(u"' ");
}

/// A document without the prefixes is still a document: what refuses them is ignored.
void Install(IXMLDOMDocument2& document, std::u16string_view declarations) {
    if (!document || declarations.empty())
        return;
    try {
        document.setSelectionNamespaces(declarations);
    } catch (const _com_error&) {
    }
}

} // namespace

void CNamespaceManager::SetSelectionNamespaces(IXMLDOMDocument2 document) const {
    Install(document, m_declarations);
}

void CNamespaceManager::AddNamespace(std::u16string_view prefix, std::u16string_view uri) {
    m_uris.insert_or_assign(std::u16string(prefix), std::u16string(uri));
    m_declarations.clear();
    for (const auto& [known, knownUri] : m_uris)
        AppendDeclaration(m_declarations, {known, knownUri});
}

CFdtCommonNamespaceManager::CFdtCommonNamespaceManager() {
    for (const Prefix& prefix : FdtPrefixes)
        AppendDeclaration(m_declarations, prefix);
}

void CFdtCommonNamespaceManager::SetSelectionNamespaces(IXMLDOMDocument2 document) const {
    Install(document, m_declarations);
}

const INamespaceManager& NullNamespaces() {
    static const CNullNamespaceManager none;
    return none;
}

const INamespaceManager& FdtNamespaces() {
    static const CFdtCommonNamespaceManager common;
    return common;
}
