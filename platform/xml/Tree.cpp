/*
 * Answers questions about names, namespaces and text from the tree as it stands. A node does not
 * store its namespace: each query climbs from the node through its parents, so the answer changes
 * with the declarations above it. Nodes added through Append know their parent and their place in
 * the owning list, and the climb depends on that parent.
 */
#include "platform/xml/Tree.h"

#include "platform/xml/Characters.h"

#include <algorithm>
#include <iterator>

namespace Xml {
namespace {
constexpr std::u16string_view DeclarationPrefix = u"xmlns:";

bool Declares(const Node& attribute, std::u16string_view prefix) {
    const std::u16string_view name = attribute.name;
    if (prefix.empty())
        return name == u"xmlns";
    // Compares without building a string: for the prefix p the length must be 6 + 1, and then
    // start and end together cover the whole name.
    return name.size() == DeclarationPrefix.size() + prefix.size() && name.starts_with(DeclarationPrefix) &&
           name.ends_with(prefix);
}

void AppendText(const Node& node, std::u16string& text) {
    if (node.type == NODE_TEXT)
        text += node.value;
    for (const Node& child : node.children)
        AppendText(child, text);
}
} // namespace

Node& Append(std::list<Node>& list, Document& document, Node* parent, DOMNodeType type, std::u16string name) {
    Node& node = list.emplace_back(document, type, std::move(name));
    node.parent = parent;
    // Iterators of a std::list stay valid while other nodes come and go, so the node can be erased
    // without a search.
    node.self = std::prev(list.end());
    return node;
}

std::u16string_view Node::Prefix() const {
    const std::u16string_view written = name;
    const size_t colon = written.find(u':');
    return colon == written.npos ? std::u16string_view() : written.substr(0, colon);
}

std::u16string_view Node::BaseName() const {
    const std::u16string_view written = name;
    // Without a colon, npos + 1 wraps to 0 and the whole name is returned.
    return written.substr(written.find(u':') + 1);
}

std::u16string_view Node::NamespaceUri() const {
    if (type != NODE_ELEMENT && type != NODE_ATTRIBUTE)
        return {};
    const std::u16string_view prefix = Prefix();
    // The default namespace applies to elements but not to attributes.
    return type == NODE_ATTRIBUTE && prefix.empty() ? std::u16string_view() : Resolve(prefix);
}

std::u16string_view Node::Resolve(std::u16string_view prefix) const {
    for (const Node* at = this; at; at = at->parent) {
        // The nearest level wins, and within it declarations come before bindings. An empty value
        // ends the search too, so xmlns="" hides an outer default.
        for (const Node& attribute : at->attributes) {
            if (Declares(attribute, prefix))
                return attribute.value;
        }
        for (const NamespaceBinding& binding : at->bindings) {
            if (binding.prefix == prefix)
                return binding.uri;
        }
    }
    return {};
}

bool Node::IsDeclaration() const {
    return type == NODE_ATTRIBUTE && (name == u"xmlns" || name.starts_with(DeclarationPrefix));
}

std::u16string_view Node::DeclaredPrefix() const {
    return name == u"xmlns" ? std::u16string_view() : BaseName();
}

const Node* Node::FindAttribute(std::u16string_view writtenName) const {
    const auto found = std::ranges::find(attributes, writtenName, &Node::name);
    return found == attributes.end() ? nullptr : &*found;
}

void Node::SetAttribute(std::u16string_view writtenName, std::u16string_view text) {
    const auto found = std::ranges::find(attributes, writtenName, &Node::name);
    Node& attribute = found == attributes.end()
                          ? Append(attributes, *document, this, NODE_ATTRIBUTE, std::u16string(writtenName))
                          : *found;
    attribute.value = Sanitize(text);
}

std::u16string Node::Text() const {
    if (type != NODE_ELEMENT && type != NODE_DOCUMENT)
        return value;
    std::u16string text;
    // Only text nodes contribute, so comments below the element leave no trace.
    AppendText(*this, text);
    return text;
}

} // namespace Xml
