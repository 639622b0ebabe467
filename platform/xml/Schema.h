// An XDR schema as tables: what the elements and attributes of one namespace may hold.
#pragma once

#include "platform/xml/ContentModel.h"
#include "platform/xml/SchemaTypes.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Xml {

struct Node;

/// The values that an attribute, or the text of an element, may have.
struct ValueType {
    const DataType* type = FindDataType(u"string");
    /// The values of an enumeration.
    std::vector<std::u16string> words;

    bool Allows(std::u16string_view value) const;
};

struct AttributeType {
    ValueType value;
    bool isRequired = false;
    std::optional<std::u16string> defaultValue;
};

using AttributeTypes = std::map<std::u16string, AttributeType, std::less<>>;

/// An attribute that an element may have.
struct AttributeUse {
    QualifiedName name;
    /// With the prefix that the schema writes.
    std::u16string writtenName;
    /// Empty when another schema declares the attribute.
    std::optional<AttributeType> type;
    bool isRequired = false;
    std::optional<std::u16string> defaultValue;
};

enum class Content { Empty, TextOnly, ElementsOnly, Mixed };

struct ElementType {
    Content content = Content::Mixed;
    /// An open element may also have children and attributes that the schema does not declare.
    bool isOpen = true;
    ValueType text;
    std::vector<AttributeUse> attributes;
    ContentModel model;
};

struct Schema {
    std::map<std::u16string, ElementType, std::less<>> elements;
    AttributeTypes attributes;
};

/// Reads the tree of a schema document. An invalid schema throws a COM error whose description names the
/// fault and its line.
Schema ReadSchema(const Node& document, std::u16string_view namespaceURI);

} // namespace Xml
