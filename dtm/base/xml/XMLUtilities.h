// Reading and changing documents by patterns.
#pragma once

#include "platform/xml/Dom.h"

#include <initializer_list>
#include <string>
#include <string_view>

enum class Required : bool { No, Yes };
enum class ChildSource : bool { Move, Copy };
enum class ChildPosition : bool { Last, First };

/// Every function throws ErrorCode::InvalidArgument for an empty node.
class CXMLUtilities {
public:
    /// The value of the first node selected. When it is required and missing: ErrorCode::InvalidXPath.
    static std::u16string GetNodeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                       Required required = Required::No);
    /// An attribute by its name with or without prefix, of the node itself when the pattern is empty. When
    /// required: ErrorCode::InvalidXPath without the element, ErrorCode::MissingAttribute without the
    /// attribute.
    static std::u16string GetAttributeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                            std::u16string_view name, Required required = Required::No);
    /// Sets or creates the attribute; without effect when the pattern selects nothing.
    static void SetAttributeValue(const IXMLDOMNode& node, std::u16string_view pattern,
                                  std::u16string_view name, std::u16string_view value);
    /// False when the element has no such attribute.
    static bool RemoveXMLAttribute(const IXMLDOMNode& node, std::u16string_view name);
    static void RemoveXMLElement(const IXMLDOMNode& node);
    static void ReplaceXMLElement(const IXMLDOMNode& oldNode, const IXMLDOMNode& newNode);
    /// A deep copy of the element, renamed unless the new name is empty. The copy has no parent.
    static IXMLDOMNode CloneNode(const IXMLDOMNode& source, std::u16string_view newName = {});
};

/// Without effect when there is no such node.
void SetNodeValueByXPath(const IXMLDOMNode& node, std::u16string_view pattern, std::u16string_view value);
bool NodeExists(const IXMLDOMNode& node, std::u16string_view pattern);

/// Inserts the child, or a copy of it, as the parent's last or first child. Returns the inserted node.
IXMLDOMNode AddChildNode(const IXMLDOMNode& parent, const IXMLDOMNode& child,
                         ChildSource source = ChildSource::Move,
                         ChildPosition position = ChildPosition::Last);
IXMLDOMNode AddChildNodeByXPath(const IXMLDOMNode& node, std::u16string_view pattern,
                                const IXMLDOMNode& child, ChildSource source = ChildSource::Move,
                                ChildPosition position = ChildPosition::Last);
/// Inserts the child after the leading children that have one of the names, as a schema's sequence requires.
void InsertChildInOrder(const IXMLDOMNode& parent, const IXMLDOMNode& child,
                        std::initializer_list<std::u16string_view> leadingNames);
