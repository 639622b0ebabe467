#include "dtm/base/xml/XMLComparer.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

using Entries = std::vector<std::u16string>;

/// A name can contain neither "/" nor "=", so different attributes never produce the same entry.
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
