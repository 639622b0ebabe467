#include "dtm/base/XMLLoaderImpl.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Logger.h"
#include "dtm/base/Paths.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/StringUtilities.h"
#include "platform/files/Files.h"
#include "platform/text/Format.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

void CollectSchemaFiles(std::u16string_view folder, std::vector<std::u16string>& files) {
    for (const FolderEntry& entry : ListFolder(folder)) {
        if (entry.name.starts_with(u'.'))
            continue;
        const std::u16string path = CombinePath(folder, entry.name);
        if (entry.isFolder)
            CollectSchemaFiles(path, files);
        else if (CStringUtilities::ToLower(entry.name).ends_with(u".xml"))
            files.push_back(path);
    }
}

/// The first file with a given name wins. An unusable file is logged and skipped.
bool AddSchema(IXMLDOMSchemaCollection& schemas, const std::u16string& path) {
    const std::u16string name = u"x-schema:" + CStringUtilities::AfterLastOf(path, u"\\");
    if (schemas.Contains(name))
        return false;
    const bool added = LogErrors(false, [&] {
        schemas.add(name, path);
        return true;
    });
    if (!added)
        GetLogger().Write(path);
    return added;
}

std::u16string ValidationFailure(std::u16string_view documentName, const CBaseException& error) {
    return u"XML validation at -->" + std::u16string(documentName) + u"<-- failed!\n" +
           error.GetDescription();
}

} // namespace

bool CXMLLoaderImpl::IsValid(std::u16string_view documentName, std::u16string_view text,
                             Validation validation) {
    const CBaseException error = KeepError([&] { LoadFromString(text, validation, NullNamespaces()); });
    if (error.IsSet())
        GetLogger().Log(LOG_LEVEL_WARNING, {}, FormatSourceLocation(), error.GetMessage(),
                        ValidationFailure(documentName, error));
    return !error.IsSet();
}

void CXMLLoaderImpl::Validate(std::u16string_view documentName, std::u16string_view text,
                              Validation validation) {
    const CBaseException error = KeepError([&] { LoadFromString(text, validation, NullNamespaces()); });
    if (error.IsSet())
        throw CBaseException(ErrorCode::InvalidXml, ValidationFailure(documentName, error));
}

IXMLDOMDocument2 CXMLLoaderImpl::LoadFromFile(std::u16string_view path, Validation validation,
                                              const INamespaceManager& namespaces) {
    IXMLDOMDocument2 document = CreateDOMDocument(validation);
    if (!document.load(path))
        throw CBaseException(ErrorCode::InvalidXml, ReportParseError(document.parseError()));
    namespaces.SetSelectionNamespaces(document);
    return document;
}

IXMLDOMDocument2 CXMLLoaderImpl::LoadFromString(std::u16string_view text, Validation validation,
                                                const INamespaceManager& namespaces) {
    IXMLDOMDocument2 document = CreateDOMDocument(validation);
    if (!document.loadXML(text))
        throw CBaseException(ErrorCode::InvalidXml, ReportParseError(document.parseError()));
    namespaces.SetSelectionNamespaces(document);
    return document;
}

std::u16string CXMLLoaderImpl::GetLastErrorText() const {
    const std::lock_guard lock(m_mutex);
    return m_lastErrorText;
}

void CXMLLoaderImpl::Reset() {
    const std::lock_guard lock(m_mutex);
    m_lastErrorText.clear();
    m_schemas.reset();
}

CXMLLoader::SchemaCache CXMLLoaderImpl::GetSchemaCache() const {
    const std::lock_guard lock(m_mutex);
    return m_schemas;
}

void CXMLLoaderImpl::SetSchemaCache(SchemaCache cache) {
    const std::lock_guard lock(m_mutex);
    m_schemas = std::move(cache);
}

bool CXMLLoaderImpl::AddSchemas(std::u16string_view folder) {
    std::vector<std::u16string> files;
    CollectSchemaFiles(folder, files);
    const std::lock_guard adding(m_adding);
    // Other threads may be validating against the current cache, so an extended copy replaces it.
    const SchemaCache present = GetSchemaCache();
    const auto schemas = present ? std::make_shared<IXMLDOMSchemaCollection>(*present)
                                 : std::make_shared<IXMLDOMSchemaCollection>();
    const auto added =
        std::ranges::count_if(files, [&](const auto& file) { return AddSchema(*schemas, file); });
    const std::lock_guard lock(m_mutex);
    m_lastErrorText.clear();
    m_schemas = schemas;
    return added > 0;
}

void CXMLLoaderImpl::CheckNamespace(const IXMLDOMDocument2& document, std::u16string_view uri) {
    const std::vector<std::u16string> declared = document.namespaces();
    if (std::ranges::find(declared, uri) == declared.end())
        throw CBaseException(ErrorCode::InvalidXml, std::u16string(uri));
}

IXMLDOMDocument2 CXMLLoaderImpl::CreateDOMDocument(Validation validation) const {
    auto document = IXMLDOMDocument2::Create();
    if (validation == Validation::Off)
        return document;
    const SchemaCache schemas = GetSchemaCache();
    if (!schemas)
        GetLogger().Log(LOG_LEVEL_WARNING, {}, FormatSourceLocation(),
                        u"XML validation not possible. Schema cache is not available yet!", {});
    document.putref_schemas(schemas);
    document.put_validateOnParse(schemas != nullptr);
    return document;
}

std::u16string CXMLLoaderImpl::ReportParseError(const IXMLDOMParseError& error) {
    std::u16string report = FormatText(u"Error #: %x\n Line #: %d\n LinePos #: %d\n Position in File #: %d",
                                       {error.errorCode, error.line, error.linepos, error.filepos});
    const auto add = [&report](std::u16string_view title, const std::u16string& text) {
        if (!text.empty())
            report.append(title).append(text);
    };
    add(u"\n Reason in File #: ", error.reason);
    add(u"\n Source Text #: ", error.srcText);
    add(u"\n Document URL #: ", error.url);
    const std::lock_guard lock(m_mutex);
    m_lastErrorText = report;
    return report;
}

CXMLLoader& GetXMLLoader() {
    static CXMLLoader& loader = *CreateXMLLoader().release();
    return loader;
}

std::unique_ptr<CXMLLoader> CreateXMLLoader() { return std::make_unique<CXMLLoaderImpl>(); }
