// The implementation of CXMLLoader.
#pragma once

#include "dtm/base/XMLLoader.h"

#include <mutex>

class CXMLLoaderImpl final : public CXMLLoader {
public:
    bool IsValid(std::u16string_view documentName, std::u16string_view text, Validation validation) override;
    void Validate(std::u16string_view documentName, std::u16string_view text, Validation validation) override;
    IXMLDOMDocument2 LoadFromFile(std::u16string_view path, Validation validation,
                                  const INamespaceManager& namespaces) override;
    IXMLDOMDocument2 LoadFromString(std::u16string_view text, Validation validation,
                                    const INamespaceManager& namespaces) override;
    std::u16string GetLastErrorText() const override;
    void Reset() override;
    SchemaCache GetSchemaCache() const override;
    void SetSchemaCache(SchemaCache cache) override;
    bool AddSchemas(std::u16string_view folder) override;
    void CheckNamespace(const IXMLDOMDocument2& document, std::u16string_view uri) override;

private:
    IXMLDOMDocument2 CreateDOMDocument(Validation validation) const;
    /// Formats the error, keeps it for GetLastErrorText and returns it.
    std::u16string ReportParseError(const IXMLDOMParseError& error);

    std::mutex m_adding;        // held by the one call that adds schemas
    mutable std::mutex m_mutex; // guards all below; never held while a document is read
    std::u16string m_lastErrorText;
    SchemaCache m_schemas;
};
