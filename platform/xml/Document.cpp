#include "platform/files/Files.h"
#include "platform/text/Utf.h"
#include "platform/xml/Characters.h"
#include "platform/xml/NodeOwnership.h"
#include "platform/xml/Parser.h"
#include "platform/xml/SchemaCollection.h"

#include <algorithm>
#include <cstring>
#include <utility>

using Xml::Document;
using Xml::Node;

namespace {

IXMLDOMNode CreateLoose(Document& document, DOMNodeType type, std::u16string_view name) {
    return IXMLDOMNode(&Xml::Append(document.loose, document, nullptr, type, std::u16string(name)));
}

IXMLDOMNode CreateNamed(Document& document, DOMNodeType type, std::u16string_view name) {
    if (!Xml::IsName(name))
        throw _com_error(E_INVALIDARG, u"Not a name: " + std::u16string(name));
    return CreateLoose(document, type, name);
}

void Clear(Document& document) {
    while (!document.root.children.empty())
        Xml::Discard(document.root.children.back());
}

/// Adds the error's position and its source line, shortened to what a report can show.
void AddSource(IXMLDOMParseError& error, std::u16string_view text) {
    constexpr size_t shown = 200;
    size_t begin = 0;
    for (int32_t line = 1; line < error.line; ++line) {
        const size_t end = std::min(text.find_first_of(u"\r\n", begin), text.size());
        begin = std::min(end + (text.substr(end).starts_with(u"\r\n") ? 2 : 1), text.size());
    }
    const std::u16string_view line = text.substr(begin, text.find_first_of(u"\r\n", begin) - begin);
    const size_t column = std::min<size_t>(std::max(error.linepos - 1, 0), line.size());
    error.filepos = static_cast<int32_t>(begin + column);
    error.srcText = line.size() <= shown ? line : line.substr(column - std::min(column, shown / 2), shown);
}

std::u16string Decoded(std::string_view bytes) {
    if (!bytes.starts_with("\xFF\xFE"))
        return FromUtf8(bytes);
    std::u16string text(bytes.size() / sizeof(char16_t), u'\0');
    std::memcpy(text.data(), bytes.data(), text.size() * sizeof(char16_t));
    return text;
}

/// Validates what has been read; a document with a fault becomes empty.
IXMLDOMParseError Finish(Document& document, IXMLDOMParseError error) {
    if (!error.errorCode && document.validateOnParse && document.schemas)
        error = document.schemas->Validate(IXMLDOMDocument2(IXMLDOMNode(&document.root)));
    if (error.errorCode)
        Clear(document);
    return error;
}

void CollectNamespaces(const Node& node, std::vector<std::u16string>& uris) {
    const auto add = [&uris](const std::u16string& uri) {
        if (!uri.empty() && std::ranges::find(uris, uri) == uris.end())
            uris.push_back(uri);
    };
    for (const Node& attribute : node.attributes) {
        if (attribute.IsDeclaration())
            add(attribute.value);
    }
    for (const Xml::NamespaceBinding& binding : node.bindings)
        add(binding.uri);
    for (const Node& child : node.children)
        CollectNamespaces(child, uris);
}

} // namespace

IXMLDOMDocument2::IXMLDOMDocument2(const IXMLDOMNode& document)
    : IXMLDOMNode(document && document.nodeType() == NODE_DOCUMENT ? document : IXMLDOMNode()) {}

IXMLDOMDocument2 IXMLDOMDocument2::Create() {
    auto owner = std::make_unique<Document>();
    Document& document = *owner;
    document.self = std::move(owner);
    return IXMLDOMDocument2(IXMLDOMNode(&document.root));
}

bool IXMLDOMDocument2::load(std::u16string_view path) {
    Document& document = *Checked().document;
    Clear(document);
    IXMLDOMParseError& error = document.parseError;
    const std::optional<std::string> content = ReadFileContent(path, Xml::MaxTextBytes + 1);
    if (!content)
        error = Xml::Refusal(Xml::ParseError_CannotRead);
    else if (error = Finish(document, Xml::Parse(document, *content)); error.line > 0)
        AddSource(error, Decoded(*content));
    if (error.errorCode)
        error.url = path;
    return error.errorCode == 0;
}

bool IXMLDOMDocument2::loadXML(std::u16string_view text) {
    Document& document = *Checked().document;
    Clear(document);
    IXMLDOMParseError& error = document.parseError;
    error = Finish(document, Xml::Parse(document, text));
    if (error.line > 0)
        AddSource(error, text);
    return error.errorCode == 0;
}

const IXMLDOMParseError& IXMLDOMDocument2::parseError() const { return Checked().document->parseError; }

void IXMLDOMDocument2::put_validateOnParse(bool validate) { Checked().document->validateOnParse = validate; }

void IXMLDOMDocument2::putref_schemas(std::shared_ptr<const IXMLDOMSchemaCollection> schemas) {
    Checked().document->schemas = std::move(schemas);
}

IXMLDOMNode IXMLDOMDocument2::documentElement() const {
    std::list<Node>& children = Checked().children;
    const auto element = std::ranges::find(children, NODE_ELEMENT, &Node::type);
    return element == children.end() ? IXMLDOMNode() : IXMLDOMNode(&*element);
}

IXMLDOMNode IXMLDOMDocument2::createElement(std::u16string_view name) const {
    return CreateNamed(*Checked().document, NODE_ELEMENT, name);
}

IXMLDOMNode IXMLDOMDocument2::createAttribute(std::u16string_view name) const {
    return CreateNamed(*Checked().document, NODE_ATTRIBUTE, name);
}

IXMLDOMNode IXMLDOMDocument2::createTextNode(std::u16string_view text) const {
    IXMLDOMNode node = CreateLoose(*Checked().document, NODE_TEXT, u"#text");
    node.put_nodeValue(text);
    return node;
}

IXMLDOMNode IXMLDOMDocument2::createNode(DOMNodeType type, std::u16string_view name,
                                         std::u16string_view namespaceURI) const {
    if (type != NODE_ELEMENT && type != NODE_ATTRIBUTE)
        throw _com_error(E_INVALIDARG, u"Only elements and attributes have names");
    IXMLDOMNode node = CreateNamed(*Checked().document, type, name);
    if (!namespaceURI.empty())
        node.Get()->bindings.push_back({node.prefix(), Xml::Sanitize(namespaceURI)});
    return node;
}

void IXMLDOMDocument2::setSelectionNamespaces(std::u16string_view declarations) {
    IXMLDOMDocument2 reader = Create();
    const bool loaded = reader.loadXML(u"<declarations " + std::u16string(declarations) + u"/>");
    SelectionNamespaces namespaces;
    for (const IXMLDOMNode& attribute : loaded ? reader.documentElement().attributes() : IXMLDOMNodeList()) {
        if (attribute.prefix() == u"xmlns")
            namespaces.emplace(attribute.baseName(), attribute.text());
    }
    if (!loaded || namespaces.size() != reader.documentElement().attributes().size())
        throw _com_error(E_INVALIDARG, u"Not a text of namespace declarations");
    putref_selectionNamespaces(std::make_shared<SelectionNamespaces>(std::move(namespaces)));
}

void IXMLDOMDocument2::putref_selectionNamespaces(std::shared_ptr<const SelectionNamespaces> namespaces) {
    Checked().document->selectionNamespaces = std::move(namespaces);
}

std::vector<std::u16string> IXMLDOMDocument2::namespaces() const {
    std::vector<std::u16string> uris;
    CollectNamespaces(Checked(), uris);
    return uris;
}
