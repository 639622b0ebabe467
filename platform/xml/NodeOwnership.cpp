#include "platform/xml/NodeOwnership.h"

#include <algorithm>
#include <utility>

namespace Xml {
namespace {

std::list<Node>& OwnerOf(Node& node) {
    if (!node.parent)
        return node.document->loose;
    return node.type == NODE_ATTRIBUTE ? node.parent->attributes : node.parent->children;
}

/// The namespace bindings that are in scope at the node. A name without a namespace gets no binding: it takes
/// the namespace of its new position, as documents that are assembled from parts expect.
std::vector<NamespaceBinding> BindingsInScope(const Node& node) {
    std::vector<NamespaceBinding> meanings = node.bindings;
    const auto keep = [&](std::u16string_view prefix) {
        if (std::ranges::find(meanings, prefix, &NamespaceBinding::prefix) == meanings.end())
            meanings.push_back({std::u16string(prefix), std::u16string(node.parent->Resolve(prefix))});
    };
    if (node.type == NODE_ATTRIBUTE && node.parent)
        keep(node.Prefix());
    for (const Node* at = node.parent; at && node.type == NODE_ELEMENT; at = at->parent) {
        for (const Node& attribute : at->attributes) {
            if (attribute.IsDeclaration())
                keep(attribute.DeclaredPrefix());
        }
        for (const NamespaceBinding& binding : at->bindings)
            keep(binding.prefix);
    }
    std::erase_if(meanings, [](const NamespaceBinding& meaning) { return meaning.uri.empty(); });
    return meanings;
}

void CopyInto(Node& copy, const Node& node, bool deep) {
    copy.value = node.value;
    copy.bindings = node.bindings;
    for (const Node& attribute : node.attributes)
        CopyInto(Append(copy.attributes, *copy.document, &copy, attribute.type, attribute.name), attribute,
                 deep);
    if (!deep)
        return;
    for (const Node& child : node.children)
        CopyInto(Append(copy.children, *copy.document, &copy, child.type, child.name), child, deep);
}

void MoveTo(Node& node, Document& document) {
    node.document = &document;
    for (Node& attribute : node.attributes)
        MoveTo(attribute, document);
    for (Node& child : node.children)
        MoveTo(child, document);
}

void DropHandles(Document& document, size_t count) {
    document.handles -= count;
    if (document.handles == 0) {
        const std::unique_ptr<Document> last = std::move(document.self);
    }
}

/// Subtracts the handles from the node and its ancestors. Returns the root.
Node& SubtractHandles(Node& node, size_t count) {
    Node* at = &node;
    for (;; at = at->parent) {
        at->handles -= count;
        if (!at->parent)
            return *at;
    }
}

void DropUnheld(Node& top) {
    if (top.handles == 0 && top.type != NODE_DOCUMENT)
        top.document->loose.erase(top.self);
}

} // namespace

void Retain(Node& node) {
    ++node.document->handles;
    for (Node* at = &node; at; at = at->parent)
        ++at->handles;
}

void Release(Node& node) {
    Document& document = *node.document;
    DropUnheld(SubtractHandles(node, 1));
    DropHandles(document, 1);
}

void Detach(Node& node) {
    if (!node.parent)
        return;
    node.bindings = BindingsInScope(node);
    Node& oldTop = SubtractHandles(*node.parent, node.handles);
    std::list<Node>& loose = node.document->loose;
    loose.splice(loose.end(), OwnerOf(node), node.self);
    node.parent = nullptr;
    DropUnheld(oldTop);
}

void Discard(Node& node) {
    if (node.handles > 0)
        Detach(node);
    else
        OwnerOf(node).erase(node.self);
}

void Attach(Node& node, Node& parent, std::list<Node>& list, std::list<Node>::iterator before) {
    Document& from = *node.document;
    Document& to = *parent.document;
    list.splice(before, from.loose, node.self);
    node.parent = &parent;
    for (Node* at = &parent; at; at = at->parent)
        at->handles += node.handles;
    if (&from == &to)
        return;
    MoveTo(node, to);
    to.handles += node.handles;
    DropHandles(from, node.handles);
}

Node& Copy(const Node& node, bool deep) {
    Document& document = *node.document;
    Node& copy = Append(document.loose, document, nullptr, node.type, node.name);
    CopyInto(copy, node, deep);
    copy.bindings = BindingsInScope(node);
    return copy;
}

} // namespace Xml
