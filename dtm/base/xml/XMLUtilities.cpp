#include "dtm/base/xml/XMLUtilities.h"

#include "dtm/base/BaseException.h"

#include <algorithm>

namespace {

using Place = CBaseException::Place;

void CheckNode(bool usable, const Place& place = Place::current()) {
    if (!usable)
        throw CBaseException(ErrorCode::InvalidArgument, {}, place);
}

/// The node itself when the pattern is empty.
IXMLDOMNode Target(const IXMLDOMNode& node, std::u16string_view pattern) {
    return pattern.empty() ? node : node.selectSingleNode(pattern);
}

/// An attribute has its element as parent, but is not one of its children.
bool IsChild(const IXMLDOMNode& node) {
    return node && node.nodeType() != NODE_ATTRIBUTE && node.parentNode();
}

bool HasName(const IXMLDOMNode& node, std::u16string_view name) {
    return node.baseName() == name || node.nodeName() == name;
}

} // namespace

std::u16string CXMLUtilities::GetNodeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                           Required required) {
    CheckNode(bool(node));
    const IXMLDOMNode selected = node.selectSingleNode(pattern);
    if (!selected && required == Required::Yes)
        throw CBaseException(ErrorCode::InvalidXPath, std::u16string(pattern));
    if (!selected)
        return {};
    std::optional<std::u16string> value = selected.nodeValue();
    if (!value)
        throw _com_error(DISP_E_TYPEMISMATCH);
    return *std::move(value);
}

std::u16string CXMLUtilities::GetAttributeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                                std::u16string_view name, Required required) {
    CheckNode(bool(node));
    const IXMLDOMNode target = Target(node, pattern);
    if (!target.IsElement()) {
        if (required == Required::Yes)
            throw CBaseException(ErrorCode::InvalidXPath, std::u16string(pattern));
        return {};
    }
    for (const IXMLDOMNode& attribute : target.attributes()) {
        if (HasName(attribute, name))
            return attribute.text();
    }
    if (required == Required::Yes)
        throw CBaseException(ErrorCode::MissingAttribute, std::u16string(name));
    return {};
}

void CXMLUtilities::SetAttributeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                      std::u16string_view name, std::u16string_view value) {
    CheckNode(bool(node));
    IXMLDOMNode target = Target(node, pattern);
    if (!target)
        return;
    if (IXMLDOMNode attribute = target.selectSingleNode(u"./@" + std::u16string(name)))
        attribute.put_nodeValue(value);
    else
        target.setAttribute(name, value);
}

bool CXMLUtilities::RemoveXMLAttribute(const IXMLDOMNode& node, std::u16string_view name) {
    CheckNode(node.IsElement());
    return IXMLDOMNode(node).removeAttribute(name);
}

void CXMLUtilities::RemoveXMLElement(const IXMLDOMNode& node) {
    CheckNode(IsChild(node));
    node.parentNode().removeChild(node);
}

void CXMLUtilities::ReplaceXMLElement(const IXMLDOMNode& oldNode, const IXMLDOMNode& newNode) {
    CheckNode(newNode && IsChild(oldNode));
    oldNode.parentNode().replaceChild(newNode, oldNode);
}

IXMLDOMNode CXMLUtilities::CloneNode(const IXMLDOMNode& source, std::u16string_view newName) {
    CheckNode(bool(source));
    IXMLDOMNode copy = source.ownerDocument().createNode(
        NODE_ELEMENT, newName.empty() ? source.nodeName() : newName, source.namespaceURI());
    for (const IXMLDOMNode& attribute : source.attributes())
        copy.setAttributeNode(attribute.cloneNode(true));
    for (const IXMLDOMNode& child : source.childNodes())
        copy.appendChild(child.cloneNode(true));
    return copy;
}

void SetNodeValueByXPath(const IXMLDOMNode& node, std::u16string_view pattern, std::u16string_view value) {
    if (IXMLDOMNode selected = node ? node.selectSingleNode(pattern) : node)
        selected.put_nodeValue(value);
}

bool NodeExists(const IXMLDOMNode& node, std::u16string_view pattern) {
    return node && node.selectSingleNode(pattern);
}

IXMLDOMNode AddChildNode(const IXMLDOMNode& parent, const IXMLDOMNode& child, ChildSource source,
                         ChildPosition position) {
    const IXMLDOMNode added = source == ChildSource::Copy ? child.cloneNode(true) : child;
    return parent.insertBefore(added, position == ChildPosition::First ? parent.firstChild() : IXMLDOMNode());
}

IXMLDOMNode AddChildNodeByXPath(const IXMLDOMNode& node, std::u16string_view pattern,
                                const IXMLDOMNode& child, ChildSource source, ChildPosition position) {
    return AddChildNode(node.selectSingleNode(pattern), child, source, position);
}

void InsertChildInOrder(const IXMLDOMNode& parent, const IXMLDOMNode& child,
                        std::initializer_list<std::u16string_view> leadingNames) {
    const IXMLDOMNodeList children = parent.childNodes();
    const auto behind = std::ranges::find_if(children, [&](const IXMLDOMNode& other) {
        return std::ranges::none_of(leadingNames,
                                    [&](std::u16string_view name) { return HasName(other, name); });
    });
    parent.insertBefore(child, behind == children.end() ? IXMLDOMNode() : *behind);
}
