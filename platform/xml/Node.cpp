#include "platform/xml/Characters.h"
#include "platform/xml/Dom.h"
#include "platform/xml/NodeOwnership.h"
#include "platform/xml/Parser.h"
#include "platform/xml/Selection.h"
#include "platform/xml/Writer.h"

#include <algorithm>
#include <iterator>
#include <utility>

using Xml::Node;

namespace {

[[noreturn]] void Refuse(const char16_t* description) { throw _com_error(E_INVALIDARG, description); }

Node& CheckedNode(const IXMLDOMNode& node) {
    if (!node)
        throw _com_error(E_POINTER);
    return *node.Get();
}

Node& CheckedElement(Node& node) {
    if (node.type != NODE_ELEMENT)
        Refuse(u"Only an element has attributes");
    return node;
}

IXMLDOMNodeList HandlesOn(std::list<Node>& nodes) {
    IXMLDOMNodeList handles;
    handles.reserve(nodes.size());
    for (Node& node : nodes)
        handles.emplace_back(&node);
    return handles;
}

size_t LevelsAbove(const Node& node) { return node.parent ? 1 + LevelsAbove(*node.parent) : 0; }

size_t LevelsFrom(const Node& node) {
    size_t below = 0;
    for (const Node& child : node.children)
        below = std::max(below, LevelsFrom(child));
    return 1 + below;
}

/// Throws unless the child is allowed in the parent. `replaced` is the node that it replaces, if any.
void CheckChildAllowed(const Node& child, const Node& parent, const Node* replaced = nullptr) {
    const bool fits = child.type == NODE_ELEMENT || child.type == NODE_COMMENT || child.type == NODE_TEXT;
    if (!fits || (parent.type != NODE_ELEMENT && parent.type != NODE_DOCUMENT))
        Refuse(u"The node cannot stand there");
    for (const Node* at = &parent; at; at = at->parent) {
        if (at == &child)
            Refuse(u"A node cannot stand inside itself");
    }
    if (LevelsAbove(parent) + LevelsFrom(child) > Xml::MaxDepth)
        Refuse(u"Elements are nested too deeply");
    if (parent.type != NODE_DOCUMENT || child.type == NODE_COMMENT)
        return;
    const bool taken = std::ranges::any_of(parent.children, [&](const Node& other) {
        return other.type == NODE_ELEMENT && &other != &child && &other != replaced;
    });
    if (child.type == NODE_TEXT || taken)
        Refuse(u"A document holds one element and no text");
}

} // namespace

IXMLDOMNode::IXMLDOMNode(Node* node)
    : m_node(node) {
    if (m_node)
        Xml::Retain(*m_node);
}

IXMLDOMNode::IXMLDOMNode(const IXMLDOMNode& other)
    : IXMLDOMNode(other.m_node) {}

IXMLDOMNode::IXMLDOMNode(IXMLDOMNode&& other) noexcept
    : m_node(std::exchange(other.m_node, nullptr)) {}

IXMLDOMNode& IXMLDOMNode::operator=(IXMLDOMNode other) noexcept {
    std::swap(m_node, other.m_node);
    return *this;
}

IXMLDOMNode::~IXMLDOMNode() {
    if (m_node)
        Xml::Release(*m_node);
}

Node& IXMLDOMNode::Checked() const { return CheckedNode(*this); }

DOMNodeType IXMLDOMNode::nodeType() const { return Checked().type; }
std::u16string IXMLDOMNode::nodeName() const { return Checked().name; }
std::u16string IXMLDOMNode::baseName() const { return std::u16string(Checked().BaseName()); }
std::u16string IXMLDOMNode::prefix() const { return std::u16string(Checked().Prefix()); }
std::u16string IXMLDOMNode::namespaceURI() const { return std::u16string(Checked().NamespaceUri()); }

std::optional<std::u16string> IXMLDOMNode::nodeValue() const {
    const Node& node = Checked();
    if (node.type == NODE_ELEMENT || node.type == NODE_DOCUMENT)
        return {};
    return node.value;
}

void IXMLDOMNode::put_nodeValue(std::u16string_view value) {
    Node& node = Checked();
    if (node.type == NODE_ELEMENT || node.type == NODE_DOCUMENT)
        Refuse(u"The node has no value");
    node.value = node.type == NODE_COMMENT ? Xml::SanitizeComment(value) : Xml::Sanitize(value);
}

std::u16string IXMLDOMNode::text() const { return Checked().Text(); }

void IXMLDOMNode::put_text(std::u16string_view text) {
    Node& node = Checked();
    if (node.type != NODE_ELEMENT)
        return put_nodeValue(text);
    const std::u16string value = Xml::Sanitize(text);
    while (!node.children.empty())
        Xml::Discard(node.children.back());
    if (!value.empty())
        Xml::Append(node.children, *node.document, &node, NODE_TEXT, u"#text").value = value;
}

std::u16string IXMLDOMNode::xml() const { return Xml::Write(Checked()); }

IXMLDOMNode IXMLDOMNode::parentNode() const { return IXMLDOMNode(Checked().parent); }

IXMLDOMDocument2 IXMLDOMNode::ownerDocument() const {
    const Node& node = Checked();
    return node.type == NODE_DOCUMENT ? IXMLDOMDocument2()
                                      : IXMLDOMDocument2(IXMLDOMNode(&node.document->root));
}

IXMLDOMNodeList IXMLDOMNode::childNodes() const { return HandlesOn(Checked().children); }

IXMLDOMNode IXMLDOMNode::firstChild() const {
    Node& node = Checked();
    return node.children.empty() ? IXMLDOMNode() : IXMLDOMNode(&node.children.front());
}

IXMLDOMNode IXMLDOMNode::nextSibling() const {
    const Node& node = Checked();
    if (!node.parent || node.type == NODE_ATTRIBUTE)
        return {};
    const auto next = std::next(node.self);
    return next == node.parent->children.end() ? IXMLDOMNode() : IXMLDOMNode(&*next);
}

IXMLDOMNodeList IXMLDOMNode::attributes() const { return HandlesOn(Checked().attributes); }

std::optional<std::u16string> IXMLDOMNode::getAttribute(std::u16string_view name) const {
    const Node* attribute = CheckedElement(Checked()).FindAttribute(name);
    if (!attribute)
        return {};
    return attribute->value;
}

void IXMLDOMNode::setAttribute(std::u16string_view name, std::u16string_view value) {
    Node& element = CheckedElement(Checked());
    if (!element.FindAttribute(name) && !Xml::IsName(name))
        Refuse(u"Not a name");
    element.SetAttribute(name, value);
}

void IXMLDOMNode::setAttributeNode(const IXMLDOMNode& attribute) {
    Node& element = CheckedElement(Checked());
    Node& added = CheckedNode(attribute);
    if (added.type != NODE_ATTRIBUTE)
        Refuse(u"Not an attribute");
    const auto same = std::ranges::find(element.attributes, added.name, &Node::name);
    if (same != element.attributes.end() && &*same == &added)
        return;
    const auto place = same == element.attributes.end() ? same : std::next(same);
    if (same != element.attributes.end())
        Xml::Discard(*same);
    Xml::Detach(added);
    Xml::Attach(added, element, element.attributes, place);
}

bool IXMLDOMNode::removeAttribute(std::u16string_view name) {
    Node& element = CheckedElement(Checked());
    const auto found = std::ranges::find(element.attributes, name, &Node::name);
    if (found == element.attributes.end())
        return false;
    Xml::Discard(*found);
    return true;
}

IXMLDOMNode IXMLDOMNode::appendChild(const IXMLDOMNode& child) const { return insertBefore(child, {}); }

IXMLDOMNode IXMLDOMNode::insertBefore(const IXMLDOMNode& child, const IXMLDOMNode& before) const {
    Node& parent = Checked();
    Node& added = CheckedNode(child);
    CheckChildAllowed(added, parent);
    if (before && (before.Get()->parent != &parent || before.nodeType() == NODE_ATTRIBUTE))
        Refuse(u"Not a child of the node");
    if (child == before)
        return child;
    Xml::Detach(added);
    Xml::Attach(added, parent, parent.children, before ? before.Get()->self : parent.children.end());
    return child;
}

IXMLDOMNode IXMLDOMNode::replaceChild(const IXMLDOMNode& newChild, const IXMLDOMNode& oldChild) const {
    Node& parent = Checked();
    Node& added = CheckedNode(newChild);
    Node& replaced = CheckedNode(oldChild);
    if (replaced.parent != &parent || replaced.type == NODE_ATTRIBUTE)
        Refuse(u"Not a child of the node");
    CheckChildAllowed(added, parent, &replaced);
    if (newChild == oldChild)
        return oldChild;
    Xml::Detach(added);
    Xml::Attach(added, parent, parent.children, replaced.self);
    Xml::Detach(replaced);
    return oldChild;
}

IXMLDOMNode IXMLDOMNode::removeChild(const IXMLDOMNode& child) const {
    Node& removed = CheckedNode(child);
    if (removed.parent != &Checked() || removed.type == NODE_ATTRIBUTE)
        Refuse(u"Not a child of the node");
    Xml::Detach(removed);
    return child;
}

IXMLDOMNode IXMLDOMNode::cloneNode(bool deep) const {
    const Node& node = Checked();
    if (node.type == NODE_DOCUMENT)
        Refuse(u"A document cannot be copied");
    return IXMLDOMNode(&Xml::Copy(node, deep));
}

IXMLDOMNodeList IXMLDOMNode::selectNodes(std::u16string_view pattern) const {
    IXMLDOMNodeList handles;
    for (Node* node : Xml::Select(Checked(), pattern))
        handles.emplace_back(node);
    return handles;
}

IXMLDOMNode IXMLDOMNode::selectSingleNode(std::u16string_view pattern) const {
    const std::vector<Node*> nodes = Xml::Select(Checked(), pattern);
    return nodes.empty() ? IXMLDOMNode() : IXMLDOMNode(nodes.front());
}
