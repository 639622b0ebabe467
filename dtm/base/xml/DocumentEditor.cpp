#include "dtm/base/xml/DocumentEditor.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "platform/text/Format.h"

void CDocumentEditor::RemoveXMLAttribute(const IXMLDOMNode& node, std::u16string_view name,
                                         LogLevel level) const {
    const auto remove = [&] { return CXMLUtilities::RemoveXMLAttribute(node, name); };
    if (LogErrors(false, remove, m_logText))
        Log(level, FormatText(u"Removed attribute \"%s\" from node \"%s\" in %s",
                              {name, node.nodeName(), m_documentName}));
}

void CDocumentEditor::RemoveXMLElement(const IXMLDOMNode& node, LogLevel level) const {
    const auto remove = [&] {
        CXMLUtilities::RemoveXMLElement(node);
        return true;
    };
    if (LogErrors(false, remove, m_logText))
        Log(level, FormatText(u"Removed element \"%s\" from %s", {node.nodeName(), m_documentName}));
}

void CDocumentEditor::ReplaceXMLElement(const IXMLDOMNode& oldNode, const IXMLDOMNode& newNode,
                                        LogLevel level) const {
    const auto replace = [&] {
        CXMLUtilities::ReplaceXMLElement(oldNode, newNode);
        return true;
    };
    if (LogErrors(false, replace, m_logText))
        Log(level, FormatText(u"Replaced element \"%s\" with \"%s\" from %s",
                              {oldNode.nodeName(), newNode.nodeName(), m_documentName}));
}

void CDocumentEditor::RemoveAll(const IXMLDOMNodeList& nodes, LogLevel level) const {
    for (const IXMLDOMNode& node : nodes)
        RemoveXMLElement(node, level);
}

void CDocumentEditor::RemoveAllButFirst(const IXMLDOMNodeList& nodes, LogLevel level) const {
    for (size_t i = 1; i < nodes.size(); ++i)
        RemoveXMLElement(nodes[i], level);
}

void CDocumentEditor::Log(LogLevel level, std::u16string_view message,
                          const std::source_location& place) const {
    GetLogger().Log(level, m_logText, FormatSourceLocation(place), message, {});
}
