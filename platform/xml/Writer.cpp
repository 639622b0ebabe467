/*
 * Turns a node and all below it into XML text in one output string. On the way down it keeps a
 * stack of the namespace declarations written so far that are in scope, and each element cuts the
 * stack back when it ends. Every name with a namespace is checked against that stack first, and a
 * declaration that is missing is written in the same start tag. The stack begins empty, so a part
 * cut out of a larger tree gets the declarations that it took from its ancestors.
 */
#include "platform/xml/Writer.h"

#include "platform/xml/Characters.h"

#include <algorithm>
#include <list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Xml {
namespace {

enum class Context { Text, Attribute };

// An empty result means that the character is written as it is. A parser turns a carriage return
// into a line feed, and tabs and line feeds in attributes into blanks, so these are written as
// references there.
std::u16string_view EscapeFor(char16_t character, Context context) {
    const bool inAttribute = context == Context::Attribute;
    switch (character) {
    case u'&':
        return u"&amp;";
    case u'<':
        return u"&lt;";
    case u'>':
        return u"&gt;";
    case u'\r':
        return u"&#13;";
    case u'"':
        return inAttribute ? u"&quot;" : u"";
    case u'\t':
        return inAttribute ? u"&#9;" : u"";
    case u'\n':
        return inAttribute ? u"&#10;" : u"";
    default:
        return {};
    }
}

class Writer {
public:
    void Write(const Node& node) {
        switch (node.type) {
        case NODE_ELEMENT:
            return WriteElement(node);
        case NODE_ATTRIBUTE:
            return WriteAttribute(node.name, node.value);
        case NODE_TEXT:
            return WriteText(node.value);
        case NODE_COMMENT:
            m_out += u"<!--" + node.value + u"-->";
            return;
        case NODE_DOCUMENT:
            for (const Node& child : node.children)
                Write(child);
        }
    }

    std::u16string Take() { return std::move(m_out); }

private:
    // Views into the tree or into m_invented, so the tree must stay unchanged while it is written.
    struct Declared {
        std::u16string_view prefix;
        std::u16string_view uri;
    };

    void WriteElement(const Node& element) {
        const size_t outer = m_scope.size();
        m_out += u'<';
        m_out += element.name;
        // The element's own declarations also hold for its own name and for attributes that
        // precede them, so they enter the scope first.
        for (const Node& attribute : element.attributes) {
            if (attribute.IsDeclaration())
                m_scope.push_back({attribute.DeclaredPrefix(), attribute.value});
        }
        // The prefix returned can be ignored: Resolve looks at the element's own declarations
        // first, so these cannot contradict its name.
        DeclareFor(element, outer);
        for (const Node& attribute : element.attributes) {
            // May write a declaration, so it must run before the blank and the name of this
            // attribute.
            const std::u16string_view prefix = DeclareFor(attribute, outer);
            m_out += u' ';
            if (prefix == attribute.Prefix())
                WriteAttribute(attribute.name, attribute.value);
            else
                WriteAttribute(std::u16string(prefix) + u':' + std::u16string(attribute.BaseName()),
                               attribute.value);
        }
        WriteContent(element);
        m_scope.resize(outer);
    }

    void WriteContent(const Node& element) {
        if (element.children.empty()) {
            m_out += u"/>";
            return;
        }
        m_out += u'>';
        for (const Node& child : element.children)
            Write(child);
        m_out += u"</";
        m_out += element.name;
        m_out += u'>';
    }

    /// Returns the prefix to write. Within one element a prefix can stand for only one namespace: the
    /// declarations from index `outer` on are the element's own, and an attribute in another namespace gets
    /// another prefix.
    std::u16string_view DeclareFor(const Node& node, size_t outer) {
        std::u16string_view prefix = node.Prefix();
        const std::u16string_view uri = node.NamespaceUri();
        // Without a namespace there is nothing to declare, and a declaration is written as it
        // stands.
        if (uri.empty() || node.IsDeclaration())
            return prefix;
        // Tries p, then p_, then p__, until the prefix is free in this element or already has the
        // right meaning. Each new name is kept in a list, whose items do not move.
        for (;; prefix = m_invented.emplace_back(std::u16string(prefix) + u'_')) {
            // Searches from the end, since the innermost declaration hides the outer ones.
            const auto nearest =
                std::find_if(m_scope.rbegin(), m_scope.rend(),
                             [&](const Declared& declared) { return declared.prefix == prefix; });
            // The base of a reverse iterator is one past its item. With outer at 2, the item at
            // index 2 has base 3 and is the element's own; the item at index 1 has base 2 and is
            // not.
            const bool isOwn = nearest != m_scope.rend() && nearest.base() > m_scope.begin() + outer;
            const bool isMeant = nearest != m_scope.rend() && nearest->uri == uri;
            if (isOwn && !isMeant)
                continue;
            // Done even if an outer declaration already fits: the prefix is then taken for this
            // element, and a later attribute cannot give it another meaning. It can invalidate
            // nearest, which is not used after this.
            if (!isOwn)
                m_scope.push_back({prefix, uri});
            if (!isMeant) {
                m_out += prefix.empty() ? u" " : u" xmlns:";
                WriteAttribute(prefix.empty() ? u"xmlns" : prefix, uri);
            }
            return prefix;
        }
    }

    void WriteAttribute(std::u16string_view name, std::u16string_view value) {
        m_out += name;
        m_out += u"=\"";
        WriteEscaped(value, Context::Attribute);
        m_out += u'"';
    }

    /// A parser drops white space between elements, but keeps it when it is a character reference.
    void WriteText(std::u16string_view text) {
        if (!text.empty() && IsBlank(text)) {
            // One reference is enough to keep the text: a line feed and two blanks become &#10;
            // and two blanks. The attribute context is used because it has references for tab and
            // line feed.
            const std::u16string_view reference = EscapeFor(text[0], Context::Attribute);
            m_out += reference.empty() ? u"&#32;" : reference;
            text.remove_prefix(1);
        }
        WriteEscaped(text, Context::Text);
    }

    void WriteEscaped(std::u16string_view text, Context context) {
        size_t written = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            // Of the characters to escape, this one has the highest code, so letters skip the
            // switch.
            if (text[i] > u'>')
                continue;
            const std::u16string_view escape = EscapeFor(text[i], context);
            if (escape.empty())
                continue;
            // Copies the run since the last escape in one piece. For a<b it adds a, then &lt;, and
            // the b follows after the loop.
            m_out += text.substr(written, i - written);
            m_out += escape;
            written = i + 1;
        }
        m_out += text.substr(written);
    }

    std::u16string m_out;
    std::list<std::u16string> m_invented; // prefixes, which the scope refers to
    std::vector<Declared> m_scope;
};
} // namespace

std::u16string Write(const Node& node) {
    Writer writer;
    writer.Write(node);
    return writer.Take();
}

} // namespace Xml
