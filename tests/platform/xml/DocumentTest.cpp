/*
 * Checks loading and writing of XML documents, mostly as a round trip: a value is set, the
 * document is written with xml(), and the text is loaded again and compared. The other tests look
 * at loads that must fail, because of a syntax error, too deep nesting or too much data, and at
 * what parseError then tells. A failed load leaves the document empty, and the same object can
 * load again.
 */
#include "platform/xml/Dom.h"
#include "platform/xml/Tree.h"

#include "tests/support/TemporaryFolder.h"
#include "tests/support/XmlTesting.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {

TEST(XmlDocument, KeepsWhatAnAttributeAndATextHold) {
    // A parser turns a plain tab or line break in an attribute into a space, and a plain \r\n into
    // \n. The text survives only if the writer escapes these, along with the markup characters and
    // the "]]>".
    const std::u16string text = u"a\t\"<x>'&]]>\r\n\n  \u00e9\xD83D\xDE00 b ";
    auto document = Loaded(u"<a/>");
    auto root = document.documentElement();
    root.setAttribute(u"log", text);
    root.put_text(text);
    const auto back = Loaded(document.xml()).documentElement();
    EXPECT_EQ(back.getAttribute(u"log"), text);
    EXPECT_EQ(back.text(), text);
    EXPECT_EQ(back.xml(), root.xml());
}

TEST(XmlDocument, WritesOnlyWhatCanBeRead) {
    using namespace std::string_literals;
    const struct {
        std::u16string given, kept;
    } cases[] = {
        {u"TAG\0\0\0"s, u"TAG"},
        {u"a\x01\x1F\xFFFE", u"a\uFFFD\uFFFD\uFFFD"},
        {u"\xD83Dx\xDE00", u"\uFFFDx\uFFFD"},
        {u"        ", u"        "},
        {u"\n", u"\n"},
        {u"", u""},
    };
    // A character that XML forbids, or half of a surrogate pair, becomes U+FFFD, one for one. Text
    // of nothing but spaces must survive too, although such text between elements is dropped on
    // loading.
    for (const auto& [given, kept] : cases) {
        auto document = Loaded(u"<a><b/><c/></a>");
        document.selectSingleNode(u"//b").put_text(given);
        document.documentElement().setAttribute(u"k", given);
        const auto back = Loaded(document.xml());
        EXPECT_EQ(back.selectSingleNode(u"//b").text(), kept);
        EXPECT_EQ(back.selectSingleNode(u"//@k").text(), kept);
    }
    auto document = Loaded(u"<a><!--x--></a>");
    // A comment may neither contain "--" nor end in "-", so the writer has to change this one for
    // the reload to work.
    document.documentElement().firstChild().put_nodeValue(u"--a-");
    Loaded(document.xml());
}

TEST(XmlDocument, DropsLayoutBetweenElementsOnly) {
    EXPECT_EQ(Loaded(u"<?xml version='1.0' encoding='utf-8'?>\t\t <a>\r\n\t<b> x </b>\n</a>\n").xml(),
              u"<a><b> x </b></a>");
}

TEST(XmlDocument, TellsWhereALoadFailed) {
    const struct {
        const char16_t* text;
        // Line and linepos count from 1, filepos from 0. In the first case the second line starts
        // at offset 5 and the wrong name "c" is the eighth character in it, so filepos is 5 + 7 =
        // 12. With a DOCTYPE the fault is placed at its "[", not where the entity is used.
        int32_t line, linepos, filepos;
        const char16_t* srcText;
    } cases[] = {
        {u"<a>\r\n  <b></c>\r\n</a>", 2, 8, 12, u"  <b></c>"},
        {u"", 1, 1, 0, u""},
        {u"<a><b:c:d/></a>", 1, 4, 3, u"<a><b:c:d/></a>"},
        {u"<a>&x;</a>", 1, 4, 3, u"<a>&x;</a>"},
        {u"<!DOCTYPE a [<!ENTITY x 'y'>]><a>&x;</a>", 1, 13, 12, u"<!DOCTYPE a [<!ENTITY x 'y'>]><a>&x;</a>"},
    };
    auto document = Loaded(u"<old/>");
    for (const auto& expected : cases) {
        EXPECT_FALSE(document.loadXML(expected.text));
        const auto& error = document.parseError();
        EXPECT_NE(error.errorCode, 0);
        EXPECT_EQ(error.line, expected.line) << ToUtf8(expected.text);
        EXPECT_EQ(error.linepos, expected.linepos) << ToUtf8(expected.text);
        EXPECT_EQ(error.filepos, expected.filepos) << ToUtf8(expected.text);
        EXPECT_EQ(error.srcText, expected.srcText);
        EXPECT_FALSE(error.reason.empty());
        EXPECT_FALSE(document.documentElement());
    }
    // A load that succeeds also clears the error of the one before.
    EXPECT_TRUE(document.loadXML(u"<a/>"));
    EXPECT_EQ(document.parseError().errorCode, 0);
}

TEST(XmlDocument, RefusesWhatIsNestedTooDeeply) {
    const auto nested = [](size_t depth) {
        std::u16string text;
        for (size_t i = 0; i < depth; ++i)
            text += u"<a>";
        for (size_t i = 0; i < depth; ++i)
            text += u"</a>";
        return text;
    };
    auto document = Loaded(nested(Xml::MaxDepth));
    // The pattern finds the innermost element, which sits exactly at the limit, so one more child
    // must be refused just as one more level in a text is.
    const auto deepest = document.selectSingleNode(u"//a[not(a)]");
    EXPECT_THROW(deepest.appendChild(document.createElement(u"a")), _com_error);
    EXPECT_FALSE(document.loadXML(nested(Xml::MaxDepth + 1)));
}

TEST(XmlDocument, LoadsFilesInTheirOwnEncoding) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "a.xml";
    const std::u16string path = folder.File(u"a.xml");
    const std::string contents[] = {
        "<a k='\xC3\xA9'/>",
        "<?xml version='1.0' encoding='iso-8859-1'?><a k='\xE9'/>",
        std::string("\xFF\xFE<\0a\0 \0k\0=\0'\0\xE9\0'\0/\0>\0", 22),
    };
    auto document = IXMLDOMDocument2::Create();
    for (const std::string& content : contents) {
        // The temporary stream closes at the end of the statement, so the content is on disk
        // before the load.
        std::ofstream(file, std::ios::binary) << content;
        EXPECT_TRUE(document.load(path));
        EXPECT_EQ(document.selectSingleNode(u"//@k").text(), u"\u00e9");
    }
    std::ofstream(file) << "<?xml version='1.0' encoding='Windows-1252'?><a>\x80\x99\x9F</a>";
    EXPECT_TRUE(document.load(path));
    EXPECT_EQ(document.text(), u"\u20AC\u2122\u0178");
    std::ofstream(file) << "<a>\n<b></a>";
    EXPECT_FALSE(document.load(path));
    EXPECT_EQ(document.parseError().srcText, u"<b></a>");
    EXPECT_EQ(document.parseError().url, path);
    // The size has to be checked before reading: the file claims 2^40 bytes.
    std::filesystem::resize_file(file, uintmax_t{1} << 40); // a sparse file that would not fit into memory
    EXPECT_FALSE(document.load(path));
    EXPECT_EQ(document.parseError().reason, u"the text is too large");
    EXPECT_FALSE(document.load(folder.File(u"missing.xml")));
    EXPECT_NE(document.parseError().errorCode, 0);
}

TEST(XmlDocument, ListsItsNamespacesOnce) {
    auto document = Loaded(u"<a xmlns='u'><p:b xmlns:p='v'><c xmlns='u'/></p:b></a>");
    document.documentElement().appendChild(document.createNode(NODE_ELEMENT, u"q:d", u"w"));
    // "u" is declared twice but listed once, and "w" counts although it came with a created node
    // and not from the text.
    EXPECT_EQ(document.namespaces(), (std::vector<std::u16string>{u"u", u"v", u"w"}));
}

} // namespace

TEST(Document, RefusesATextWhoseNodesWouldFillTheMemory) {
    std::u16string text = u"<a>";
    // The text has little more than two million characters, but each element brings an attribute,
    // which makes 500,000 nodes. The limit must therefore consider the nodes and not just the
    // length.
    for (int i = 0; i < 250'000; ++i)
        text += u"<b c=''/>";
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    EXPECT_FALSE(document.loadXML(text + u"</a>"));
    EXPECT_EQ(document.parseError().reason, u"the text is too large");
}
