/*
 * Compares the DTM's calls and documents with what FDT demands and reports each mismatch to the
 * listener. It only reports: Read returns the document even when it is at fault, so callers must
 * cope with one that did not parse.
 */
#include "frame/host/Inspector.h"

#include "frame/host/Documents.h"
#include "platform/files/Files.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"
#include "platform/threads/Messages.h"

namespace Host {

Inspector::Inspector(const FrameSettings& settings, FrameListener& listener)
    : m_listener(listener)
    , m_thread(GetCurrentThreadId())
    , m_inspects(settings.inspects) {
    if (!m_inspects)
        return;
    for (const FolderEntry& entry : ListFolder(settings.schemaFolder)) {
        // Registered under the namespace by which documents refer to it, such as
        // "x-schema:FDTHARTCommunicationSchema.xml", the form that Read compares with.
        if (!entry.isFolder)
            m_schemas.add(u"x-schema:" + entry.name, settings.schemaFolder + u'\\' + entry.name);
    }
}

void Inspector::CheckThread(const std::source_location& call) const {
    if (m_inspects && GetCurrentThreadId() != m_thread)
        m_listener.OnViolation(u"Called on another thread than the frame's: " +
                               FromUtf8(call.function_name()));
}

IXMLDOMDocument2 Inspector::Read(std::u16string_view text, std::u16string_view schema) const {
    IXMLDOMDocument2 document = Parse(text);
    if (!m_inspects)
        return document;
    const IXMLDOMNode root = document.documentElement();
    std::u16string fault = document.parseError().reason;
    // Compared before validation, since a document that is valid under another schema in the
    // folder would otherwise pass. Without a root, the parser's reason stands as the fault.
    if (root && root.namespaceURI() != FormatText(u"x-schema:%s.xml", {schema}))
        fault = u"it names another schema";
    else if (root)
        fault = m_schemas.Validate(Parse(text)).reason; // on a copy, since validation fills in defaults
    Require(root && fault.empty(), FormatText(u"No document of %s: %s\n%s", {schema, fault, text}));
    return document;
}

void Inspector::Require(bool condition, std::u16string_view violation) const {
    if (m_inspects && !condition)
        m_listener.OnViolation(violation);
}

} // namespace Host
