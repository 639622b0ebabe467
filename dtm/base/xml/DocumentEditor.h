// Changes a document and logs each change.
#pragma once

#include "dtm/base/Logger.h"
#include "platform/xml/Dom.h"

#include <source_location>
#include <string>
#include <string_view>

/// No operation throws: a change that fails, for example because the node is missing, is logged as an error.
/// The document's name appears in the log entries.
class CDocumentEditor {
public:
    /// Both texts outlive the editor. `logText` stands in front of every log entry.
    CDocumentEditor(std::u16string_view documentName, std::u16string_view logText)
        : m_documentName(documentName)
        , m_logText(logText) {}

    void RemoveXMLAttribute(const IXMLDOMNode& node, std::u16string_view name,
                            LogLevel level = LOG_LEVEL_INFO) const;
    void RemoveXMLElement(const IXMLDOMNode& node, LogLevel level = LOG_LEVEL_INFO) const;
    void ReplaceXMLElement(const IXMLDOMNode& oldNode, const IXMLDOMNode& newNode, LogLevel level) const;

    /// Every element of the list, which may be empty.
    void RemoveAll(const IXMLDOMNodeList& nodes, LogLevel level = LOG_LEVEL_INFO) const;
    void RemoveAllButFirst(const IXMLDOMNodeList& nodes, LogLevel level) const;

private:
    void Log(LogLevel level, std::u16string_view message,
             const std::source_location& place = std::source_location::current()) const;

    std::u16string_view m_documentName;
    std::u16string_view m_logText;
};
