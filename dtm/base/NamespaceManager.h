// The prefixes that queries on a document may use.
#pragma once

#include "platform/xml/Dom.h"

#include <map>
#include <string>
#include <string_view>

/// Given with each load; the loader installs the prefixes on the new document.
class INamespaceManager {
public:
    virtual ~INamespaceManager() = default;
    virtual void SetSelectionNamespaces(IXMLDOMDocument2 document) const = 0;
    /// A prefix that is there already gets the new URI.
    virtual void AddNamespace(std::u16string_view prefix, std::u16string_view uri) = 0;
};

/// Installs nothing: queries go by the prefixes that the document itself uses.
class CNullNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2) const override {}
    void AddNamespace(std::u16string_view, std::u16string_view) override {}
};

class CNamespaceManager final : public INamespaceManager {
public:
    void SetSelectionNamespaces(IXMLDOMDocument2 document) const override;
    void AddNamespace(std::u16string_view prefix, std::u16string_view uri) override;

private:
    std::map<std::u16string, std::u16string> m_uris;
    std::u16string m_declarations;
};

/// The fixed prefixes of FDT documents.
class CFdtCommonNamespaceManager final : public INamespaceManager {
public:
    CFdtCommonNamespaceManager();
    void SetSelectionNamespaces(IXMLDOMDocument2 document) const override;
    void AddNamespace(std::u16string_view, std::u16string_view) override {}

private:
    std::u16string m_declarations;
};

/// The two that the process shares.
const INamespaceManager& NullNamespaces();
const INamespaceManager& FdtNamespaces();
