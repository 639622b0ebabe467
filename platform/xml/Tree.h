// The nodes behind the handles of Dom.h, for the code of this folder.
//
// A node is owned by the list that contains it: its parent's children or attributes, or the document's loose
// nodes. Code that holds a Node& must hold a handle on its document as well.
#pragma once

#include "platform/xml/Dom.h"

#include <cstddef>
#include <cstdint>
#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Xml {

/// The deepest nesting of elements. It keeps recursion over a tree safe.
constexpr size_t MaxDepth = 256;

struct NamespaceBinding {
    std::u16string prefix;
    std::u16string uri;
};

struct Node {
    Node(Document& owner, DOMNodeType kind, std::u16string writtenName)
        : document(&owner)
        , type(kind)
        , name(std::move(writtenName)) {}
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    std::u16string_view Prefix() const;
    std::u16string_view BaseName() const;
    /// Empty when the name has no namespace, as is always so for an attribute without a prefix.
    std::u16string_view NamespaceUri() const;
    /// The URI of the prefix at this node; empty when it is not declared.
    std::u16string_view Resolve(std::u16string_view prefix) const;
    /// True for the attributes "xmlns" and "xmlns:...".
    bool IsDeclaration() const;
    /// For a namespace declaration; empty for the default namespace.
    std::u16string_view DeclaredPrefix() const;

    /// By the name as written; null when the element has none.
    const Node* FindAttribute(std::u16string_view writtenName) const;
    /// Sets it, or adds it as the last one.
    void SetAttribute(std::u16string_view writtenName, std::u16string_view text);
    /// All text below the node, or its own.
    std::u16string Text() const;

    Document* document;
    Node* parent = nullptr;
    DOMNodeType type;
    std::u16string name;
    /// For an attribute, a text or a comment.
    std::u16string value;
    std::list<Node> attributes;
    std::list<Node> children;
    /// The namespace bindings that were in scope where the node came from. Its own declarations take
    /// precedence.
    std::vector<NamespaceBinding> bindings;

    /// Where an element began in the text that it was read from, from 1 on; 0 when it was made in memory.
    int32_t line = 0;
    int32_t linepos = 0;

    /// The node's position in the list that owns it.
    std::list<Node>::iterator self;
    /// Handles on the node and on all below it.
    size_t handles = 0;
    /// The position in document order, valid while a selection runs.
    size_t order = 0;
};

struct Document {
    Document()
        : root(*this, NODE_DOCUMENT, u"#document") {}

    Node root;
    /// Trees without a parent; each is freed with its last handle.
    std::list<Node> loose;
    std::shared_ptr<const SelectionNamespaces> selectionNamespaces;
    IXMLDOMParseError parseError;
    std::shared_ptr<const IXMLDOMSchemaCollection> schemas;
    bool validateOnParse = false;

    /// Handles on any of its nodes. The document owns itself until the last one is gone.
    size_t handles = 0;
    std::unique_ptr<Document> self;
};

/// Adds a new node at the end of the list, which is one of the document's or of the parent's.
Node& Append(std::list<Node>& list, Document& document, Node* parent, DOMNodeType type, std::u16string name);

} // namespace Xml
