// Any pattern either finds nodes of the document, in order and each once, or is refused.
#include "platform/xml/Selection.h"
#include "platform/text/Utf.h"
#include "platform/xml/Dom.h"

#include <cstdlib>

namespace {

IXMLDOMDocument2 CreateDocument() {
    auto document = IXMLDOMDocument2::Create();
    document.loadXML(
        u"<r xmlns='u' xmlns:p='v' i='0'><A i='1'><p:B i='2'/><A p:i='3'>x</A></A><p:B i='2'/></r>");
    document.setSelectionNamespaces(u"xmlns:q='v' ");
    return document;
}

/// The node's position as indices from the root down; attributes come before children.
std::vector<size_t> PlaceOf(const Xml::Node& node) {
    if (!node.parent)
        return {};
    std::vector<size_t> place = PlaceOf(*node.parent);
    size_t before = 0;
    const auto count = [&](const std::list<Xml::Node>& siblings) {
        for (const Xml::Node& sibling : siblings) {
            if (&sibling == &node)
                return true;
            ++before;
        }
        return false;
    };
    if (!count(node.parent->attributes))
        count(node.parent->children);
    place.push_back(before);
    return place;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // The DTM's own patterns are short and shallow. A nested "//" in every filter is inherently slow.
    constexpr size_t longest = 60;
    if (size > longest)
        return 0;
    static const IXMLDOMDocument2 document = CreateDocument();
    const std::u16string pattern = FromUtf8({reinterpret_cast<const char*>(data), size});
    try {
        const std::vector<Xml::Node*> found = Xml::Select(*document.Get(), pattern);
        const auto isBefore = [](const Xml::Node* a, const Xml::Node* b) {
            return PlaceOf(*a) < PlaceOf(*b);
        };
        for (size_t i = 1; i < found.size(); ++i) {
            if (!isBefore(found[i - 1], found[i]))
                std::abort();
        }
    } catch (const _com_error&) {
    }
    return 0;
}
