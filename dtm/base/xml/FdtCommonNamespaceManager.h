// The fixed namespace prefixes of FDT documents.
#pragma once

#include "dtm/base/NamespaceManager.h"

class CFdtCommonNamespaceManager final : public INamespaceManager {
public:
    CFdtCommonNamespaceManager();
    void SetSelectionNamespaces(IXMLDOMDocument2 document) const override {
        m_prefixes.SetSelectionNamespaces(document);
    }
    /// Has no effect.
    void AddNamespace(std::u16string_view, std::u16string_view) override {}

private:
    CNamespaceManager m_prefixes;
};
