/*
 * Walks a tree of elements depth first and compares each element whose namespace has a schema with
 * the type that the schema gives it. For such an element the attributes come first, then the
 * sequence of child elements, then the text, and only then the children themselves. The walk also
 * writes to the tree: a missing attribute with a default is added as soon as it is missed. The
 * first fault fills the one error record, and its false result ends the whole recursion, so
 * defaults added before it stay in the tree.
 */
#include "platform/xml/SchemaValidator.h"

#include <algorithm>

namespace Xml {

namespace {

/// An attribute without a prefix belongs to the schema of its element.
std::u16string_view SchemaOf(const Node& attribute) {
    // NamespaceUri is empty for an attribute without a prefix, so the parent is asked; the
    // attribute must therefore have one.
    return (attribute.Prefix().empty() ? *attribute.parent : attribute).NamespaceUri();
}

Node* FindAttribute(Node& element, const QualifiedName& name) {
    // Compares local name and namespace, so a document may use another prefix than the schema.
    // Without the test for declarations, xmlns:a could pass for an attribute a that has no
    // namespace.
    const auto found = std::ranges::find_if(element.attributes, [&](const Node& attribute) {
        return attribute.BaseName() == name.name && !attribute.IsDeclaration() &&
               SchemaOf(attribute) == name.uri;
    });
    return found == element.attributes.end() ? nullptr : &*found;
}

/// An existing attribute with the same written name but another namespace is left alone.
void AddDefault(Node& element, const AttributeUse& use, std::u16string_view value) {
    if (element.FindAttribute(use.writtenName))
        return;
    element.SetAttribute(use.writtenName, value);
    // The name was not there, so SetAttribute has appended and the new attribute is the last one.
    Node& added = element.attributes.back();
    // The document may not declare this prefix. Resolve starts at the attribute itself, so a
    // binding kept there gives the name its namespace.
    if (!added.Prefix().empty())
        added.bindings.push_back({std::u16string(added.Prefix()), use.name.uri});
}

std::u16string Join(const std::vector<std::u16string_view>& names) {
    std::u16string text;
    // The names a and b become 'a', 'b'. No names give an empty text, which CheckContent tests
    // for.
    for (const std::u16string_view name : names)
        text.append(text.empty() ? u"'" : u", '").append(name).append(u"'");
    return text;
}

} // namespace

bool SchemaValidator::Check(Node& element) {
    // An element without a schema passes, but its children are still visited, as they may have
    // one.
    if (const Schema* schema = FindSchema(element.NamespaceUri())) {
        const auto type = schema->elements.find(element.BaseName());
        if (type == schema->elements.end())
            return Fail(element, u"The schema '%s' has no element '%s'.",
                        {element.NamespaceUri(), element.name});
        if (!CheckAttributes(element, type->second) || !CheckContent(element, type->second) ||
            !CheckText(element, type->second))
            return false;
    }
    return std::ranges::all_of(element.children,
                               [this](Node& child) { return child.type != NODE_ELEMENT || Check(child); });
}

bool SchemaValidator::CheckAttributes(Node& element, const ElementType& type) {
    const auto isAllowed = [&](const Node& attribute) {
        const std::u16string_view uri = SchemaOf(attribute);
        return std::ranges::any_of(
            type.attributes, [&](const AttributeUse& use) { return use.name.Is(uri, attribute.BaseName()); });
    };
    // Runs before the defaults are added, so it judges only attributes that were already there.
    for (const Node& attribute : element.attributes)
        if (!type.isOpen && !attribute.IsDeclaration() && !isAllowed(attribute))
            return Fail(element, u"The element '%s' cannot have the attribute '%s'.",
                        {element.name, attribute.name});
    return std::ranges::all_of(type.attributes,
                               [&](const AttributeUse& use) { return CheckAttribute(element, use); });
}

bool SchemaValidator::CheckAttribute(Node& element, const AttributeUse& use) {
    // A type given at the use wins over the one that the attribute's schema declares. If there is
    // no schema for the namespace either, the type stays null and any value passes.
    const AttributeType* type = use.type ? &*use.type : nullptr;
    if (!type)
        if (const Schema* schema = FindSchema(use.name.uri)) {
            const auto shared = schema->attributes.find(use.name.name);
            // Fails even if the element lacks the attribute, because the declaration is looked up
            // first.
            if (shared == schema->attributes.end())
                return Fail(element, u"The schema '%s' has no attribute '%s'.",
                            {use.name.uri, use.name.name});
            type = &shared->second;
        }

    if (const Node* attribute = FindAttribute(element, use.name)) {
        if (!type || type->value.Allows(attribute->value))
            return true;
        return Fail(element, u"The attribute '%s' of '%s' cannot have the value '%s'.",
                    {attribute->name, element.name, attribute->value});
    }
    // The default at the use wins over that of the type, and a null type is not followed. A
    // required attribute with a default gets here first and so is not reported.
    if (const auto& value = use.defaultValue || !type ? use.defaultValue : type->defaultValue) {
        AddDefault(element, use, *value);
        return true;
    }
    if (use.isRequired || (type && type->isRequired))
        return Fail(element, u"The element '%s' needs the attribute '%s'.", {element.name, use.writtenName});
    return true;
}

bool SchemaValidator::CheckContent(const Node& element, const ElementType& type) {
    ContentMatcher matcher(type.model);
    for (const Node& child : element.children) {
        if (child.type != NODE_ELEMENT)
            continue;
        const std::u16string_view uri = child.NamespaceUri();
        // An open type skips elements that its model does not name. Those it does name must still
        // stand in their place, and under Empty content no child is skipped.
        const bool isForeign =
            type.isOpen && type.content != Content::Empty && !type.model.Names(uri, child.BaseName());
        if (isForeign || matcher.Take(uri, child.BaseName()))
            continue;
        const std::u16string expected = Join(matcher.Expected());
        return Fail(child,
                    expected.empty() ? u"The element '%s' cannot stand here in '%s'."
                                     : u"The element '%s' cannot stand here in '%s'. Expected: %s.",
                    {child.name, element.name, expected});
    }
    // Also catches an element without children. The fault is placed on the parent, since there is
    // no child to point at.
    if (!matcher.IsComplete())
        return Fail(element, u"The element '%s' is not complete. Expected: %s.",
                    {element.name, Join(matcher.Expected())});
    return true;
}

bool SchemaValidator::CheckText(const Node& element, const ElementType& type) {
    switch (type.content) {
    case Content::Mixed:
        return true;
    case Content::TextOnly:
        // Fail returns false, so the right side records the error and gives the result at once.
        return type.text.Allows(element.Text()) ||
               Fail(element, u"The element '%s' cannot hold the text '%s'.", {element.name, element.Text()});
    case Content::Empty:
    case Content::ElementsOnly:
        break;
    }
    // Only direct text nodes count, but even one that holds nothing but blanks is a fault.
    return std::ranges::find(element.children, NODE_TEXT, &Node::type) == element.children.end() ||
           Fail(element, u"The element '%s' cannot hold text.", {element.name});
}

const Schema* SchemaValidator::FindSchema(std::u16string_view uri) const {
    const auto schema = m_schemas.find(uri);
    // The map keeps ownership. It is held by reference and must outlive the validator.
    return schema == m_schemas.end() ? nullptr : schema->second.get();
}

bool SchemaValidator::Fail(const Node& at, std::u16string_view pattern,
                           std::initializer_list<FormatArgument> arguments) {
    m_error.errorCode = ParseError_NotValid;
    m_error.line = at.line;
    m_error.linepos = at.linepos;
    m_error.reason = FormatText(pattern, arguments);
    return false;
}

} // namespace Xml
