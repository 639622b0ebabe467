// Every document that the parser accepts must be serialised to a text that parses to the same tree.
#include "platform/xml/Dom.h"
#include "platform/xml/Parser.h"

#include <cstdlib>

namespace {

/// The namespace of each name, in document order.
std::vector<std::u16string> Meanings(const IXMLDOMNode& from) {
    std::vector<std::u16string> uris;
    for (const IXMLDOMNode& node : from.selectNodes(u"(.|.//*|.//@*)")) {
        if (node.prefix() != u"xmlns" && node.nodeName() != u"xmlns")
            uris.push_back(node.namespaceURI());
    }
    return uris;
}

/// Names without a namespace take that of the new place; all others must keep theirs.
void CheckSame(const std::vector<std::u16string>& before, const std::vector<std::u16string>& after) {
    if (before.size() != after.size())
        std::abort();
    for (size_t i = 0; i < before.size(); ++i) {
        if (!before[i].empty() && before[i] != after[i])
            std::abort();
    }
}

void CheckMove(const IXMLDOMNode& node) {
    const std::vector<std::u16string> before = Meanings(node);
    auto target = IXMLDOMDocument2::Create();
    target.loadXML(u"<a xmlns='other' xmlns:p='another'/>");
    target.documentElement().appendChild(node);
    CheckSame(before, Meanings(node));
    auto back = IXMLDOMDocument2::Create();
    if (!back.loadXML(target.xml()))
        std::abort();
    CheckSame(before, Meanings(back.documentElement().firstChild()));
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const auto document = IXMLDOMDocument2::Create();
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    if (Xml::Parse(*document.Get()->document, bytes).errorCode != 0)
        return 0;
    const std::u16string written = document.xml();
    auto back = IXMLDOMDocument2::Create();
    if (!back.loadXML(written) || back.xml() != written)
        std::abort();
    // A document of the maximum depth cannot be moved below another element.
    if (const IXMLDOMNode inner = back.selectSingleNode(u"/*/*"))
        CheckMove(inner);
    return 0;
}
