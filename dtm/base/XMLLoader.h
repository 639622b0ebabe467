// Where every XML document of the DTM comes from.
#pragma once

#include "dtm/base/NamespaceManager.h"
#include "platform/xml/SchemaCollection.h"

#include <memory>
#include <string>
#include <string_view>

/// Whether a document is checked against the FDT schemas.
enum class Validation : bool { Off, On };

/// A text that does not load throws ErrorCode::InvalidXml with a report of the fault as its description. Any
/// thread may load. Validation needs a schema cache; without one a warning is logged and the document loads
/// unchecked.
class CXMLLoader {
public:
    using SchemaCache = std::shared_ptr<const IXMLDOMSchemaCollection>;

    /// False, and a warning in the log, for what does not load.
    virtual bool IsValid(std::u16string_view documentName, std::u16string_view text,
                         Validation validation) = 0;
    /// Throws for what does not load; the document's name is part of the description.
    virtual void Validate(std::u16string_view documentName, std::u16string_view text,
                          Validation validation) = 0;
    virtual IXMLDOMDocument2 LoadFromFile(std::u16string_view path, Validation validation,
                                          const INamespaceManager& namespaces = NullNamespaces()) = 0;
    virtual IXMLDOMDocument2 LoadFromString(std::u16string_view text, Validation validation = Validation::Off,
                                            const INamespaceManager& namespaces = NullNamespaces()) = 0;
    /// The report of the latest fault.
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
