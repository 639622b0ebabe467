// Parses and validates the XML documents of the DTM.
#pragma once

#include "dtm/base/NamespaceManager.h"
#include "platform/xml/SchemaCollection.h"

#include <memory>
#include <string>
#include <string_view>

/// Whether a document is checked against the FDT schemas.
enum class Validation : bool { Off, On };

/// Thread-safe. A text that cannot be loaded throws ErrorCode::InvalidXml, with the parser's report as its
/// description. Validation needs a schema cache; without one a warning is logged and the document loads
/// unchecked. Patterns find the names of the FDT schemas by their usual prefixes, whatever the document's
/// are.
class CXMLLoader {
public:
    using SchemaCache = std::shared_ptr<const IXMLDOMSchemaCollection>;

    /// Returns false and logs a warning if the text cannot be loaded.
    virtual bool IsValid(std::u16string_view documentName, std::u16string_view text,
                         Validation validation) = 0;
    /// Throws if the text cannot be loaded; the description includes the document's name.
    virtual void Validate(std::u16string_view documentName, std::u16string_view text,
                          Validation validation) = 0;
    virtual IXMLDOMDocument2 LoadFromFile(std::u16string_view path, Validation validation,
                                          const INamespaceManager& namespaces = FdtNamespaces()) = 0;
    virtual IXMLDOMDocument2 LoadFromString(std::u16string_view text, Validation validation = Validation::Off,
                                            const INamespaceManager& namespaces = FdtNamespaces()) = 0;
    /// The report of the last parse error.
    virtual std::u16string GetLastErrorText() const = 0;
    virtual void Reset() = 0;
    virtual SchemaCache GetSchemaCache() const = 0;
    virtual void SetSchemaCache(SchemaCache cache) = 0;
    /// Adds every schema file of a folder tree; true when there was a new one.
    virtual bool AddSchemas(std::u16string_view folder) = 0;
    /// Throws ErrorCode::InvalidXml unless the document declares the namespace.
    virtual void CheckNamespace(const IXMLDOMDocument2& document, std::u16string_view uri) = 0;
    virtual ~CXMLLoader() = default;
};

/// The loader of the process, which owns the schema cache. Never destroyed, like the logger.
CXMLLoader& GetXMLLoader();

/// A loader without a cache, for one use.
std::unique_ptr<CXMLLoader> CreateXMLLoader();
