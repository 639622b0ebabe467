/*
 * Checks how XPath-like patterns select nodes from small documents loaded from text. Each
 * selection is flattened by Ids into one string, so that a single comparison covers which nodes
 * were found, how many and in what order. The tests cover the forms of a pattern, the matching of
 * prefixes by namespace, and the patterns and namespace declarations that must be refused.
 */
#include "tests/support/XmlTesting.h"

#include <gtest/gtest.h>

namespace {

/// The ids of what is selected, in its order: of an attribute its value.
std::string Ids(const IXMLDOMNode& from, const char16_t* pattern) {
    std::string ids;
    // A blank follows every entry, so an empty result is "" and the expected texts end in a blank.
    // An element without the attribute i shows up as "?" instead of vanishing from the result.
    for (const IXMLDOMNode& node : from.selectNodes(pattern))
        ids += ToUtf8(node.IsElement() ? node.getAttribute(u"i").value_or(u"?") : node.text()) + " ";
    return ids;
}

TEST(XmlSelection, FindsByTheFormsOfThePatternLanguage) {
    // Each i is unique and rises in document order, so the expected texts also prove sorting and
    // the removal of duplicates: //p:B/.. meets element 1 twice, through 2 and 3, but yields "1 4
    // ".
    const auto document = Loaded(u"<r i='0' xmlns='main' xmlns:p='u'>"
                                 u"<A i='1'><p:B i='2'/><p:B i='3' t='x'/></A>"
                                 u"<A i='4'><p:B i='5' id=\"2\"/><A i='6'><C i='7'/></A></A>"
                                 u"<C i='8' id='2' p:q='pq'/><p:A i='9'/></r>");
    // Indexes count from 0 and apply within each parent: //A/p:B[0] gives 2 and 5, the first p:B
    // of elements 1 and 4. Parentheses make the index count over the whole result, so (//A)[2]
    // picks 6 out of 1, 4, 6. An index too large for 64 bits selects nothing and is no error.
    const struct {
        const char16_t* pattern;
        const char* ids;
    } cases[] = {
        {u"/r", "0 "},
        {u"/r/A", "1 4 "},
        {u"//A", "1 4 6 "},
        {u"//p:A", "9 "},
        {u"//unknown:A", ""},
        {u"//A/p:B", "2 3 5 "},
        {u"//A/p:B[0]", "2 5 "},
        {u"//A/p:B[1]", "3 "},
        {u"(//A)[2]", "6 "},
        {u"//A[99999999999999999999]", ""},
        {u"//.[@id='2']", "5 8 "},
        {u"//*[@id = \"2\"]", "5 8 "},
        {u"//A//C", "7 "},
        {u"//A//p:B", "2 3 5 "},
        {u"//A[p:B/@t='x']", "1 "},
        {u"//A[not(p:B)]", "6 "},
        {u"//*[@id and @i='8']", "8 "},
        {u"//*[@id and not(@i='8' and @id)]", "5 "},
        {u"//@p:q", "pq "},
        {u"//@q", ""},
        {u"//C/@*", "7 8 2 pq "},
        {u"(//A|.//p:B|C)", "1 2 3 4 5 6 "},
        {u"//p:B/..", "1 4 "},
        {u"//p:B/../@i", "1 4 "},
        {u"/r/*/@id", "2 "},
        {u"r/C", "8 "},
        {u" // A [ p:B ] ", "1 4 "},
    };
    for (const auto& [pattern, ids] : cases)
        EXPECT_EQ(Ids(document, pattern), ids) << ToUtf8(pattern);

    const auto deep = document.selectSingleNode(u"//A/A");
    // A leading // searches from the root even when the context is element 6, which holds no p:B
    // itself.
    EXPECT_EQ(Ids(deep, u"//p:B"), "2 3 5 ");
    EXPECT_EQ(Ids(deep, u".//C"), "7 ");
    EXPECT_EQ(Ids(deep, u"C"), "7 ");
    EXPECT_EQ(Ids(deep, u"./@i"), "6 ");
    EXPECT_EQ(Ids(deep, u"."), "6 ");
    // The parent of an attribute is its element: the first .. leads from i to element 6, the
    // second to element 4.
    EXPECT_EQ(Ids(deep.attributes().front(), u"../../@i"), "4 ");
}

TEST(XmlSelection, PrefixesOfTheDocumentGoByTheirNamespace) {
    auto document = Loaded(u"<a xmlns='types' xmlns:q='functions' q:k='1'><b/></a>");
    // The document's own prefix for this namespace is q; func means nothing until it is declared
    // for selection.
    EXPECT_FALSE(document.selectSingleNode(u"//@func:k"));
    document.setSelectionNamespaces(u"xmlns:func='functions' xmlns:fdt='types' ");
    EXPECT_TRUE(document.selectSingleNode(u"//@func:k"));
    EXPECT_TRUE(document.selectSingleNode(u"//fdt:b"));
    EXPECT_TRUE(document.selectSingleNode(u"//b"));
    EXPECT_FALSE(document.selectSingleNode(u"//func:b"));
    const auto prefixed =
        Loaded(u"<p:a xmlns:p='main' xmlns='types' xmlns:q='types'><p:b p:k='1' q:n='2'/><b/><c/></p:a>");
    // The names without a prefix reach p:a, p:b and p:k, which are in the root's namespace 'main',
    // and not the plain b in 'types'.
    for (const char16_t* pattern : {u"/a/b/@k", u"//b/@q:n"})
        EXPECT_TRUE(prefixed.selectSingleNode(pattern)) << ToUtf8(pattern);
    EXPECT_FALSE(prefixed.selectSingleNode(u"//@n"));
    // Neither element is inserted into the tree, yet the declared prefix has to work on them.
    const auto loose = document.createElement(u"fdt:Unit");
    loose.appendChild(document.createElement(u"fdt:Value"));
    EXPECT_TRUE(loose.selectSingleNode(u"fdt:Value"));
    // Only namespace declarations are accepted, not other attributes or text that would close a
    // tag and add markup.
    for (const char16_t* text : {u"x", u"fdt='types'", u"/><x", u"xmlns:a='b'><c/></declarations><!-- "})
        EXPECT_THROW(document.setSelectionNamespaces(text), _com_error) << ToUtf8(text);
}

TEST(XmlSelection, RefusesAMalformedPattern) {
    const auto document = Loaded(u"<a/>");
    for (const char16_t* pattern : {u"", u"//", u"//[", u"//a[", u"//a[]", u"//a[@x='", u"//a[@x=1]", u"a b",
                                    u"a|", u"(a", u"a)", u"count(a)", u"a[not(b]", u"a/", u"@", u"1"})
        EXPECT_THROW(document.selectNodes(pattern), _com_error) << ToUtf8(pattern);
    // Nesting this deep has to end in an exception and not in an exhausted stack.
    EXPECT_THROW(document.selectNodes(std::u16string(100000, u'(')), _com_error);
}

} // namespace
