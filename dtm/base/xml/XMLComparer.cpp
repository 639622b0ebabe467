#include "dtm/base/xml/XMLComparer.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

using Entries = std::vector<std::u16string>;

/// Neither "/" nor "=" can stand in a name, so that different attributes never give the same entry.
void Collect(const IXMLDOMNode& node, std::u16string path, Entries& entries) {
    path += node.nodeName() + u'/';
    for (const IXMLDOMNode& attribute : node.attributes()) {
        const std::u16string name = attribute.nodeName();
        if (name.find(u"xmlns") == name.npos)
            entries.push_back(path + name + u'=' + attribute.text());
    }
    for (const IXMLDOMNode& child : node.childNodes()) {
        if (child.IsElement())
            Collect(child, path, entries);
    }
}

Entries SortedEntries(const IXMLDOMNode& node) {
    Entries entries;
    Collect(node, {}, entries);
    std::ranges::sort(entries);
    return entries;
}

} // namespace

bool CXMLComparer::IsEqual(const IXMLDOMNode& a, const IXMLDOMNode& b) {
    return SortedEntries(a) == SortedEntries(b);
}
