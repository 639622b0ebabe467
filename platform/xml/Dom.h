// The XML DOM. Names are kept as written and attributes in order; a prefix is resolved at the node's current
// position.
//
// Nodes and documents are handles. A handle keeps alive the document that its node is in now, also after the
// node has moved to another one. An empty handle throws the COM error E_POINTER when it is used. A document
// belongs to one thread at a time.
//
// Serialised documents can always be parsed again: a text that is assigned to a node ends at its first NUL,
// and any other character that XML does not allow becomes U+FFFD.
#pragma once

#include "platform/com/ComError.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Xml {
struct Node;
struct Document;
} // namespace Xml

enum DOMNodeType { NODE_ELEMENT = 1, NODE_ATTRIBUTE = 2, NODE_TEXT = 3, NODE_COMMENT = 8, NODE_DOCUMENT = 9 };

class IXMLDOMDocument2;
class IXMLDOMNode;
class IXMLDOMSchemaCollection;

/// The namespaces that the prefixes of patterns mean.
using SelectionNamespaces = std::map<std::u16string, std::u16string, std::less<>>;

/// A snapshot: changing the tree does not change the list.
using IXMLDOMNodeList = std::vector<IXMLDOMNode>;

class IXMLDOMNode {
public:
    IXMLDOMNode() = default;
    explicit IXMLDOMNode(Xml::Node* node);
    IXMLDOMNode(const IXMLDOMNode& other);
    IXMLDOMNode(IXMLDOMNode&& other) noexcept;
    IXMLDOMNode& operator=(IXMLDOMNode other) noexcept;
    ~IXMLDOMNode();

    explicit operator bool() const { return m_node != nullptr; }
    bool operator==(const IXMLDOMNode& other) const { return m_node == other.m_node; }

    DOMNodeType nodeType() const;
    bool IsElement() const { return m_node && nodeType() == NODE_ELEMENT; }
    /// With its prefix, as written; "#text", "#comment" and "#document" for the others.
    std::u16string nodeName() const;
    std::u16string baseName() const;
    std::u16string prefix() const;
    std::u16string namespaceURI() const;

    /// The value of an attribute, text or comment; empty for an element or a document.
    std::optional<std::u16string> nodeValue() const;
    /// Throws a COM error for an element or a document.
    void put_nodeValue(std::u16string_view value);
    /// All text below the node.
    std::u16string text() const;
    /// Replaces all children of the node.
    void put_text(std::u16string_view text);
    /// The node as XML text, with the namespace declarations that it needs to stand alone.
    std::u16string xml() const;

    /// For an attribute, its element. Empty for a node without a parent.
    IXMLDOMNode parentNode() const;
    /// Empty for a document.
    IXMLDOMDocument2 ownerDocument() const;
    IXMLDOMNodeList childNodes() const;
    IXMLDOMNode firstChild() const;
    IXMLDOMNode nextSibling() const;
    IXMLDOMNodeList attributes() const;

    /// By the name as written. Empty when the element has no such attribute.
    std::optional<std::u16string> getAttribute(std::u16string_view name) const;
    /// An existing attribute keeps its position; a new one is added last.
    void setAttribute(std::u16string_view name, std::u16string_view value);
    void setAttributeNode(const IXMLDOMNode& attribute);
    /// False when the element has none.
    bool removeAttribute(std::u16string_view name);

    // A node that already has a parent is moved, also from another document; its names keep their namespaces.
    // Inserting a node into itself, or where its type is not allowed, throws a COM error.
    IXMLDOMNode appendChild(const IXMLDOMNode& child) const;
    /// Appends when `before` is empty.
    IXMLDOMNode insertBefore(const IXMLDOMNode& child, const IXMLDOMNode& before) const;
    IXMLDOMNode replaceChild(const IXMLDOMNode& newChild, const IXMLDOMNode& oldChild) const;
    IXMLDOMNode removeChild(const IXMLDOMNode& child) const;
    /// The copy has no parent.
    IXMLDOMNode cloneNode(bool deep) const;

    /// The platform's pattern language, which is not XPath 1.0: see Pattern.h. A malformed pattern is a COM
    /// error. Outside text never goes into a pattern: compare in code.
    IXMLDOMNodeList selectNodes(std::u16string_view pattern) const;
    /// The first in document order; empty when there is none.
    IXMLDOMNode selectSingleNode(std::u16string_view pattern) const;

    /// For the code of this folder only.
    Xml::Node* Get() const { return m_node; }

protected:
    Xml::Node& Checked() const;

    Xml::Node* m_node = nullptr;
};

/// Why the last load failed; errorCode 0 when it did not.
struct IXMLDOMParseError {
    int32_t errorCode = 0;
    int32_t line = 0;
    int32_t linepos = 0;
    int32_t filepos = 0;
    std::u16string reason;
    std::u16string srcText;
    std::u16string url;
};

class IXMLDOMDocument2 : public IXMLDOMNode {
public:
    IXMLDOMDocument2() = default;
    /// Empty when the node is not a document.
    explicit IXMLDOMDocument2(const IXMLDOMNode& document);

    /// A new, empty document.
    static IXMLDOMDocument2 Create();

    /// Both replace the content; false leaves the document empty and says why in parseError. A DOCTYPE is
    /// refused, nothing is ever fetched from outside, and a text of over 64 MiB, of over 500,000 nodes or
    /// nested over 256 deep is refused.
    bool load(std::u16string_view path);
    bool loadXML(std::u16string_view text);
    const IXMLDOMParseError& parseError() const;

    /// Validation on load, against the schemas given below: off until switched on.
    void put_validateOnParse(bool validate);
    void putref_schemas(std::shared_ptr<const IXMLDOMSchemaCollection> schemas);

    IXMLDOMNode documentElement() const;
    IXMLDOMNode createElement(std::u16string_view name) const;
    IXMLDOMNode createAttribute(std::u16string_view name) const;
    IXMLDOMNode createTextNode(std::u16string_view text) const;
    /// Creates an element or an attribute. A name that XML does not allow throws a COM error.
    IXMLDOMNode createNode(DOMNodeType type, std::u16string_view name,
                           std::u16string_view namespaceURI) const;

    /// Sets the prefixes for patterns, as "xmlns:p='uri' " declarations. Any other text throws a COM error.
    void setSelectionNamespaces(std::u16string_view declarations);
    /// The same for prefixes that many documents share, which are then read only once.
    void putref_selectionNamespaces(std::shared_ptr<const SelectionNamespaces> namespaces);
    /// Every namespace that is declared anywhere in the document, each once.
    std::vector<std::u16string> namespaces() const;
};
