/*
 * Checks how nodes behave when they are created, moved, copied and removed, above all which
 * namespace they have and which document they belong to. The tests change a tree through node
 * handles and compare the written text, where the writer must add the declarations that a node
 * needs in its new place. Handles share ownership of the tree, so a node stays usable after the
 * document variable it came from is gone.
 */
#include "tests/support/XmlTesting.h"

#include <gtest/gtest.h>

namespace {

TEST(XmlNode, ANodeMadeWithoutANamespaceTakesThatOfItsPlace) {
    auto document = Loaded(u"<FDT xmlns='main' xmlns:fdt='types'><DtmDevice/></FDT>");
    // A name without a prefix also finds elements in the default namespace, here "main".
    auto device = document.selectSingleNode(u"//DtmDevice");
    auto variables = device.appendChild(document.createElement(u"ExportedVariables"));
    // The prefix has no meaning until the element is appended, where the declaration at the root
    // supplies it.
    auto variable = variables.appendChild(document.createElement(u"fdt:DtmVariable"));
    variable.setAttribute(u"fdt:id", u"1");
    EXPECT_EQ(variable.namespaceURI(), u"types");
    EXPECT_EQ(variables.namespaceURI(), u"main");
    EXPECT_EQ(document.selectSingleNode(u"//fdt:DtmVariable"), variable);
    EXPECT_EQ(document.xml(), u"<FDT xmlns=\"main\" xmlns:fdt=\"types\"><DtmDevice><ExportedVariables>"
                              u"<fdt:DtmVariable fdt:id=\"1\"/></ExportedVariables></DtmDevice></FDT>");
    // Written on its own, the element has to carry the declaration that it otherwise takes from
    // the root.
    EXPECT_EQ(variable.xml(), u"<fdt:DtmVariable xmlns:fdt=\"types\" fdt:id=\"1\"/>");
}

TEST(XmlNode, MovedNodesKeepTheirNamespaces) {
    auto from = Loaded(u"<r xmlns='u' xmlns:p='v'><a p:k='1'><p:b/><c/></a></r>");
    auto to = Loaded(u"<x xmlns='w' xmlns:p='other'/>");
    const auto moved = from.selectSingleNode(u"//a");
    const auto copy = moved.cloneNode(true);
    // The prefix "p" means "other" in the target, so the moved element must bring its own
    // declarations. The copy stays without a parent and must have kept the same namespaces.
    to.documentElement().appendChild(moved);
    for (const auto& node : {moved, copy}) {
        EXPECT_EQ(node.namespaceURI(), u"u");
        EXPECT_EQ(node.attributes().front().namespaceURI(), u"v");
        EXPECT_EQ(node.firstChild().namespaceURI(), u"v");
        EXPECT_EQ(node.firstChild().nextSibling().namespaceURI(), u"u");
    }
    EXPECT_EQ(to.xml(),
              u"<x xmlns=\"w\" xmlns:p=\"other\"><a xmlns=\"u\" xmlns:p=\"v\" p:k=\"1\"><p:b/><c/></a></x>");
    EXPECT_EQ(from.xml(), u"<r xmlns=\"u\" xmlns:p=\"v\"/>");

    // An attribute whose prefix means something else than that of its element.
    auto document = Loaded(u"<r xmlns:p='u'><p:a/></r>");
    // The element already uses "p" for "u", and one tag cannot give a prefix two meanings. The
    // writer therefore invents "p_" for the attribute.
    const auto attribute = document.createNode(NODE_ATTRIBUTE, u"p:k", u"v");
    document.selectSingleNode(u"//p:a").setAttributeNode(attribute);
    EXPECT_EQ(document.xml(), u"<r xmlns:p=\"u\"><p:a xmlns:p_=\"v\" p_:k=\"\"/></r>");
}

TEST(XmlNode, AHandleKeepsTheDocumentOfItsNode) {
    IXMLDOMNode inner;
    {
        auto document = Loaded(u"<a><b><c k='1'/></b></a>");
        // After this block the handle is all that holds the tree.
        inner = document.selectSingleNode(u"//c");
    }
    EXPECT_EQ(inner.ownerDocument().documentElement().nodeName(), u"a");
    IXMLDOMNode attribute = inner.attributes().front();
    {
        auto other = Loaded(u"<x/>");
        // Moving the parent takes "c" along into the other document, which the handle must then
        // keep alive in place of the first.
        other.documentElement().appendChild(inner.parentNode());
    }
    EXPECT_EQ(inner.ownerDocument().xml(), u"<x><b><c k=\"1\"/></b></x>");
    // From here on the attribute alone holds the tree.
    inner = {};
    EXPECT_EQ(attribute.parentNode().parentNode().nodeName(), u"b");
    // Loading gives the document new content, but the old tree stays with the attribute. Three
    // steps up lead from "k" over "c" and "b" to "x".
    attribute.ownerDocument().loadXML(u"<new/>");
    EXPECT_EQ(attribute.selectSingleNode(u"../../..").xml(), u"<x><b><c k=\"1\"/></b></x>");
}

TEST(XmlNode, PutsNodesWhereTheyBelong) {
    auto document = Loaded(u"<r><a/><b/><c/></r>");
    auto root = document.documentElement();
    const auto at = [&](const char16_t* pattern) { return document.selectSingleNode(pattern); };
    // A node that already has a parent is moved, not copied.
    root.insertBefore(at(u"//c"), at(u"//a"));
    EXPECT_EQ(root.xml(), u"<r><c/><a/><b/></r>");
    // The new node comes first and the old one is returned. "b" leaves its former place, so "c, a,
    // b" becomes "b, a".
    EXPECT_EQ(root.replaceChild(at(u"//b"), at(u"//c")).nodeName(), u"c");
    EXPECT_EQ(root.xml(), u"<r><b/><a/></r>");
    EXPECT_FALSE(root.removeChild(at(u"//b")).parentNode());
    document.replaceChild(document.createElement(u"s"), root);
    EXPECT_EQ(document.xml(), u"<s/>");

    const auto top = document.documentElement();
    const auto inner = top.appendChild(document.createElement(u"t"));
    // Refused are a node inside itself or its own descendant, an attribute as a child, a second
    // root, text beside the root, removing what is no child, and empty handles. The last
    // comparison shows that none of these attempts changed the tree.
    EXPECT_THROW(inner.appendChild(top), _com_error);
    EXPECT_THROW(inner.appendChild(inner), _com_error);
    EXPECT_THROW(top.appendChild(document.createAttribute(u"k")), _com_error);
    EXPECT_THROW(document.appendChild(document.createElement(u"second")), _com_error);
    EXPECT_THROW(document.appendChild(document.createTextNode(u"x")), _com_error);
    EXPECT_THROW(top.removeChild(top), _com_error);
    EXPECT_THROW(top.appendChild({}), _com_error);
    EXPECT_THROW(IXMLDOMNode().nodeName(), _com_error);
    EXPECT_EQ(document.xml(), u"<s><t/></s>");
}

TEST(XmlNode, AttributesKeepTheirOrder) {
    auto document = Loaded(u"<r a='1' b='2' c='3'/>");
    auto root = document.documentElement();
    root.setAttribute(u"b", u"x");
    const auto attribute = document.createAttribute(u"a");
    // The new attribute takes the place of the old "a" and, having no value, empties it.
    root.setAttributeNode(attribute);
    EXPECT_TRUE(root.removeAttribute(u"c"));
    EXPECT_FALSE(root.removeAttribute(u"c"));
    root.setAttribute(u"d", u"");
    EXPECT_EQ(root.xml(), u"<r a=\"\" b=\"x\" d=\"\"/>");
    EXPECT_EQ(attribute.parentNode(), root);
    EXPECT_EQ(root.getAttribute(u"d"), u"");
    // A missing attribute differs from an empty one, and an element has no value of its own.
    EXPECT_EQ(root.getAttribute(u"e"), std::nullopt);
    EXPECT_EQ(root.nodeValue(), std::nullopt);
}

TEST(XmlNode, TakesOnlyNamesThatXmlAllows) {
    const auto document = Loaded(u"<r/>");
    for (const char16_t* name : {u"a", u"fdt:X-1.b", u"\u00e4\u00f6"})
        EXPECT_EQ(document.createElement(name).nodeName(), name);
    // A colon needs a name on both sides and may occur once. The last name is the multiplication
    // sign, which XML leaves out of the letters around it.
    for (const char16_t* name : {u"", u"1a", u"a b", u"a:", u":a", u"a:b:c", u"a/><b", u"\u00d7"})
        EXPECT_THROW(document.createElement(name), _com_error) << ToUtf8(name);
}

} // namespace
