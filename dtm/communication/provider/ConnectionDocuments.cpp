/*
 * Reads single values out of the frame's answers and builds the abort document. The readers load
 * the text afresh, pick attributes by XPath and turn what is thrown into a fallback value.
 * BuildAbortDocument has no such guard, so its errors reach the caller.
 */
#include "dtm/communication/provider/ConnectionDocuments.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

namespace {
constexpr std::u16string_view NullReference = u"00000000-0000-0000-0000-000000000000";
} // namespace

bool HasCommunicationError(std::u16string_view response) {
    return LogErrors(true, [&] {
        return !CXMLUtilities::GetNodeValue(GetXMLLoader().LoadFromString(response), u"//@communicationError")
                    .empty();
    });
}

std::u16string ExtractCommunicationReference(std::u16string_view response) {
    return LogErrors(std::u16string(), [&] {
        const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(response);
        std::u16string reference = CXMLUtilities::GetNodeValue(document, u"//@communicationReference");
        // In XPath a name without a prefix finds only attributes without a namespace, so the
        // prefixed form needs its own query.
        if (reference.empty())
            reference = CXMLUtilities::GetNodeValue(document, u"//@fftypes:communicationReference");
        // The null reference is reported like a missing one, so that callers need to test for an
        // empty text only.
        return reference == NullReference ? std::u16string() : reference;
    });
}

std::optional<SchemaVersion> ExtractParentVersion(std::u16string_view document) {
    return LogErrors(std::optional<SchemaVersion>(), [&] {
        const IXMLDOMDocument2 loaded = GetXMLLoader().LoadFromString(document);
        // Each part is required: a document with only major, minor and release yields no version,
        // rather than one with a build of 0.
        const auto field = [&](std::u16string_view name) {
            return static_cast<int32_t>(CConversions::to_ulong(
                CXMLUtilities::GetAttributeValue(loaded, u"//fdtvers:FDTVersion", name, Required::Yes)));
        };
        return std::optional(
            SchemaVersion{field(u"major"), field(u"minor"), field(u"release"), field(u"build")});
    });
}

std::u16string BuildAbortDocument(std::u16string_view communicationReference) {
    const IXMLDOMDocument2 document =
        GetXMLLoader().LoadFromString(u"<FDT>\t<Abort communicationReference='' /></FDT>");
    SetNodeValueByXPath(document, u"//@communicationReference", communicationReference);
    return u"<?xml version='1.0' ?>" + document.xml();
}
