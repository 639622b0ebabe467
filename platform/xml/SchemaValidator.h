// Checking a tree against the schemas that its namespaces name.
#pragma once

#include "platform/text/Format.h"
#include "platform/xml/Schema.h"
#include "platform/xml/Tree.h"

#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Xml {

/// The code of every fault that a schema finds.
constexpr int32_t ParseError_NotValid = 1100;

/// For one document. Stops at the first fault.
class SchemaValidator {
public:
    using Schemas = std::map<std::u16string, std::shared_ptr<const Schema>, std::less<>>;

    explicit SchemaValidator(const Schemas& schemas)
        : m_schemas(schemas) {}

    /// Checks the element and all below it, and adds the attributes that have a default and are missing.
    bool Check(Node& element);
    const IXMLDOMParseError& Error() const { return m_error; }

private:
    bool CheckAttributes(Node& element, const ElementType& type);
    bool CheckAttribute(Node& element, const AttributeUse& use);
    bool CheckContent(const Node& element, const ElementType& type);
    bool CheckText(const Node& element, const ElementType& type);

    const Schema* FindSchema(std::u16string_view uri) const;
    bool Fail(const Node& at, std::u16string_view pattern, std::initializer_list<FormatArgument> arguments);

    const Schemas& m_schemas;
    IXMLDOMParseError m_error;
};

} // namespace Xml
