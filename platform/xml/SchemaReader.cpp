#include "platform/text/Format.h"
#include "platform/xml/Schema.h"
#include "platform/xml/Tree.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

namespace Xml {

namespace {

constexpr std::u16string_view SchemaUri = u"urn:schemas-microsoft-com:xml-data";
constexpr std::u16string_view DataTypesUri = u"urn:schemas-microsoft-com:datatypes";

[[noreturn]] void Refuse(const Node& at, std::u16string_view pattern,
                         std::initializer_list<FormatArgument> arguments) {
    throw _com_error(E_FAIL, FormatText(u"Line %d: %s", {at.line, FormatText(pattern, arguments)}));
}

/// The attribute of a schema's own element; null when it is not given.
const std::u16string* Find(const Node& element, std::u16string_view name) {
    const Node* attribute = element.FindAttribute(name);
    return attribute ? &attribute->value : nullptr;
}

const std::u16string& Require(const Node& element, std::u16string_view name) {
    const std::u16string* value = Find(element, name);
    if (!value || value->empty())
        Refuse(element, u"'%s' needs the attribute '%s'", {element.name, name});
    return *value;
}

/// Maps the value of an attribute that must be one of a few keywords.
template <class Meaning>
Meaning ReadWord(const Node& element, std::u16string_view name, Meaning absent,
                 std::initializer_list<std::pair<std::u16string_view, Meaning>> words) {
    const std::u16string* value = Find(element, name);
    if (!value)
        return absent;
    for (const auto& [word, meaning] : words)
        if (*value == word)
            return meaning;
    Refuse(element, u"'%s' cannot be the value of '%s'", {*value, name});
}

std::optional<std::u16string> ReadDefault(const Node& element) {
    const std::u16string* value = Find(element, u"default");
    return value ? std::optional(*value) : std::nullopt;
}

bool ReadRequired(const Node& element) {
    return ReadWord(element, u"required", false, {{u"yes", true}, {u"no", false}});
}

std::vector<std::u16string> SplitWords(std::u16string_view text) {
    constexpr std::u16string_view Blanks = u" \t\r\n";
    std::vector<std::u16string> words;
    for (size_t start = text.find_first_not_of(Blanks); start != text.npos;) {
        const size_t end = std::min(text.find_first_of(Blanks, start), text.size());
        words.emplace_back(text.substr(start, end - start));
        start = text.find_first_not_of(Blanks, end);
    }
    return words;
}

/// From dt:type and dt:values, whatever prefix the schema writes them with.
ValueType ReadValueType(const Node& element) {
    ValueType result;
    for (const Node& attribute : element.attributes) {
        if (attribute.NamespaceUri() != DataTypesUri)
            continue;
        if (attribute.BaseName() == u"values")
            result.words = SplitWords(attribute.value);
        if (attribute.BaseName() == u"type")
            result.type = FindDataType(attribute.value);
        if (!result.type)
            Refuse(element, u"There is no data type '%s'", {attribute.value});
    }
    if ((result.type->name == u"enumeration") == result.words.empty())
        Refuse(element, u"An enumeration, and nothing else, needs a list of values", {});
    return result;
}

AttributeType ReadAttributeType(const Node& element) {
    AttributeType result{ReadValueType(element), ReadRequired(element), ReadDefault(element)};
    if (result.defaultValue && !result.value.Allows(*result.defaultValue))
        Refuse(element, u"The attribute cannot have its default value '%s'", {*result.defaultValue});
    return result;
}

class SchemaReader {
public:
    SchemaReader(const Node& root, std::u16string_view uri)
        : m_root(root)
        , m_uri(uri) {}

    Schema Read() {
        // An element may refer to attributes and elements that are declared later.
        for (const Node& child : m_root.children)
            if (Is(child, u"AttributeType") &&
                !m_schema.attributes.try_emplace(Require(child, u"name"), ReadAttributeType(child)).second)
                Refuse(child, u"The attribute '%s' is declared twice", {Require(child, u"name")});
        for (const Node& child : m_root.children)
            if (Is(child, u"ElementType") && !m_schema.elements.try_emplace(Require(child, u"name")).second)
                Refuse(child, u"The element '%s' is declared twice", {Require(child, u"name")});
        for (const Node& child : m_root.children) {
            if (Is(child, u"ElementType"))
                m_schema.elements.find(Require(child, u"name"))->second = ReadElementType(child);
            else if (!Is(child, u"AttributeType"))
                CheckIsIgnored(child);
        }
        return std::move(m_schema);
    }

private:
    static bool Is(const Node& node, std::u16string_view name) {
        return node.type == NODE_ELEMENT && node.BaseName() == name && node.NamespaceUri() == SchemaUri;
    }

    /// Comments, descriptions and elements of other namespaces do not affect validation.
    static void CheckIsIgnored(const Node& node) {
        if (node.type == NODE_ELEMENT && node.NamespaceUri() == SchemaUri &&
            node.BaseName() != u"description")
            Refuse(node, u"'%s' cannot stand here", {node.name});
    }

    ElementType ReadElementType(const Node& element) {
        ElementType result;
        result.content = ReadWord(element, u"content", Content::Mixed,
                                  {{u"empty", Content::Empty},
                                   {u"textOnly", Content::TextOnly},
                                   {u"eltOnly", Content::ElementsOnly},
                                   {u"mixed", Content::Mixed}});
        result.isOpen = ReadWord(element, u"model", true, {{u"open", true}, {u"closed", false}});
        result.text = ReadValueType(element);

        AttributeTypes own;
        for (const Node& child : element.children)
            if (Is(child, u"AttributeType"))
                own.insert_or_assign(Require(child, u"name"), ReadAttributeType(child));
        for (const Node& child : element.children)
            if (Is(child, u"attribute"))
                result.attributes.push_back(ReadAttributeUse(child, own));

        const Particle content = ReadGroup(
            element, result.content == Content::Mixed ? Particle::Order::Many : Particle::Order::Sequence);
        if (!content.members.empty()) {
            if (result.content == Content::Empty || result.content == Content::TextOnly)
                Refuse(element, u"Elements are declared for an element that can hold none", {});
            result.model = ContentModel(content);
        }
        return result;
    }

    AttributeUse ReadAttributeUse(const Node& element, const AttributeTypes& own) const {
        AttributeUse result;
        result.writtenName = Require(element, u"type");
        result.name = Resolve(element, result.writtenName);
        result.isRequired = ReadRequired(element);
        result.defaultValue = ReadDefault(element);
        if (result.name.uri != m_uri)
            return result;

        if (const auto local = own.find(result.name.name); local != own.end())
            result.type = local->second;
        else if (const auto shared = m_schema.attributes.find(result.name.name);
                 shared != m_schema.attributes.end())
            result.type = shared->second;
        else
            Refuse(element, u"The attribute '%s' is not declared", {result.writtenName});
        if (result.defaultValue && !result.type->value.Allows(*result.defaultValue))
            Refuse(element, u"The attribute cannot have its default value '%s'", {*result.defaultValue});
        return result;
    }

    /// The elements and groups inside an element type or a group.
    Particle ReadGroup(const Node& group, Particle::Order usualOrder = Particle::Order::Sequence) const {
        Particle result;
        result.order = ReadWord(group, u"order", usualOrder,
                                {{u"seq", Particle::Order::Sequence},
                                 {u"one", Particle::Order::One},
                                 {u"many", Particle::Order::Many}});
        for (const Node& child : group.children) {
            if (Is(child, u"element")) {
                Particle& member = result.members.emplace_back();
                member.order = Particle::Order::Element;
                member.element = Resolve(child, Require(child, u"type"));
                if (member.element.uri == m_uri && !m_schema.elements.contains(member.element.name))
                    Refuse(child, u"The element '%s' is not declared", {member.element.name});
                ReadOccurrence(child, member);
            } else if (Is(child, u"group")) {
                result.members.push_back(ReadGroup(child));
                ReadOccurrence(child, result.members.back());
            } else if (!Is(group, u"ElementType") ||
                       !(Is(child, u"attribute") || Is(child, u"AttributeType"))) {
                CheckIsIgnored(child);
            }
        }
        return result;
    }

    static void ReadOccurrence(const Node& element, Particle& particle) {
        particle.isOptional = ReadWord(element, u"minOccurs", false, {{u"0", true}, {u"1", false}});
        particle.isRepeated = ReadWord(element, u"maxOccurs", false, {{u"1", false}, {u"*", true}});
    }

    /// A name without a prefix belongs to this schema.
    QualifiedName Resolve(const Node& at, std::u16string_view writtenName) const {
        const size_t colon = writtenName.find(u':');
        if (colon == writtenName.npos)
            return {m_uri, std::u16string(writtenName)};
        const std::u16string_view uri = at.Resolve(writtenName.substr(0, colon));
        if (uri.empty())
            Refuse(at, u"The prefix of '%s' is not declared", {writtenName});
        return {std::u16string(uri), std::u16string(writtenName.substr(colon + 1))};
    }

    const Node& m_root;
    std::u16string m_uri;
    Schema m_schema;
};

} // namespace

bool ValueType::Allows(std::u16string_view value) const {
    return Accepts(*type, value) && (words.empty() || std::ranges::find(words, value) != words.end());
}

Schema ReadSchema(const Node& document, std::u16string_view namespaceURI) {
    const auto root = std::ranges::find(document.children, NODE_ELEMENT, &Node::type);
    if (root == document.children.end() || root->BaseName() != u"Schema" || root->NamespaceUri() != SchemaUri)
        throw _com_error(E_FAIL, u"The document is no schema");
    return SchemaReader(*root, namespaceURI).Read();
}

} // namespace Xml
