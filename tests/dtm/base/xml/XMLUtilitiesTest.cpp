#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/base/BaseException.h"
#include "dtm/base/xml/CommunicationError.h"
#include "dtm/base/xml/Translator.h"
#include "dtm/base/xml/XMLComparer.h"
#include "tests/support/XmlTesting.h"

#include <functional>
#include <gtest/gtest.h>

namespace {

void ExpectError(ErrorCode code, std::u16string_view description, const std::function<void()>& call) {
    try {
        call();
        ADD_FAILURE() << "no error";
    } catch (const CBaseException& error) {
        EXPECT_EQ(error.GetErrorCode(), code);
        EXPECT_EQ(error.GetDescription(), description);
    }
}

TEST(XMLUtilities, ReadsValuesAndTellsWhatIsMissing) {
    using X = CXMLUtilities;
    const auto document = Loaded(u"<a xmlns:fdt='u' fdt:tag='1'><b/></a>");
    const auto root = document.documentElement();
    EXPECT_EQ(X::GetNodeValue(root, u"./@fdt:tag"), u"1");
    EXPECT_EQ(X::GetNodeValue(root, u"./@tag"), u"");
    EXPECT_EQ(X::GetAttributeValue(root, u"", u"tag"), u"1");
    EXPECT_EQ(X::GetAttributeValue(document, u"a", u"fdt:tag"), u"1");
    EXPECT_EQ(X::GetAttributeValue(document, u"", u"tag"), u"");
    EXPECT_EQ(X::GetAttributeValue(document, u"//b", u"tag"), u"");
    EXPECT_THROW(X::GetNodeValue(document, u"//b"), _com_error);

    ExpectError(ErrorCode::InvalidXPath, u"./@tag", [&] { X::GetNodeValue(root, u"./@tag", Required::Yes); });
    ExpectError(ErrorCode::InvalidXPath, u"",
                [&] { X::GetAttributeValue(document, u"", u"tag", Required::Yes); });
    ExpectError(ErrorCode::MissingAttribute, u"tag",
                [&] { X::GetAttributeValue(document, u"//b", u"tag", Required::Yes); });
    ExpectError(ErrorCode::InvalidArgument, u"", [] { X::GetNodeValue({}, u"."); });
}

TEST(XMLUtilities, ChangesElements) {
    using X = CXMLUtilities;
    const auto document = Loaded(u"<a xmlns='u' k='1' l='2'><b x='1' y='2'><c/></b></a>");
    const auto b = document.selectSingleNode(u"//b");
    X::SetAttributeValue(document, u"/a", u"k", u"3");
    X::SetAttributeValue(document, u"/a", u"m", u"4");
    X::SetAttributeValue(document, u"/none", u"m", u"5");
    EXPECT_TRUE(X::RemoveXMLAttribute(document.documentElement(), u"l"));
    EXPECT_FALSE(X::RemoveXMLAttribute(document.documentElement(), u"l"));
    const auto clone = X::CloneNode(b, u"B");
    EXPECT_EQ(clone.namespaceURI(), u"u");
    X::ReplaceXMLElement(b, clone);
    EXPECT_EQ(document.xml(), u"<a xmlns=\"u\" k=\"3\" m=\"4\"><B x=\"1\" y=\"2\"><c/></B></a>");
    X::RemoveXMLElement(document.documentElement());
    EXPECT_EQ(document.xml(), u"");

    for (const std::function<void()>& call : std::initializer_list<std::function<void()>>{
             [&] { X::RemoveXMLElement(b); }, [&] { X::RemoveXMLElement(b.attributes().front()); },
             [&] { X::ReplaceXMLElement(b, clone); }, [&] { X::RemoveXMLAttribute(document, u"k"); },
             [&] { X::CloneNode({}); }})
        ExpectError(ErrorCode::InvalidArgument, u"", call);
}

TEST(XMLUtilities, PutsChildrenInTheOrderOfTheSchema) {
    const struct {
        const char16_t *before, *after;
    } cases[] = {
        {u"<r><A/><C/></r>", u"<r><A/><N/><C/></r>"},
        {u"<r><A/><p:B/></r>", u"<r><A/><p:B/><N/></r>"},
        {u"<r/>", u"<r><N/></r>"},
    };
    for (const auto& [before, after] : cases) {
        const auto document = Loaded(before);
        InsertChildInOrder(document.documentElement(), document.createElement(u"N"), {u"A", u"B"});
        EXPECT_EQ(document.xml(), after);
    }
    const auto document = Loaded(u"<r><A/></r>");
    const auto added = AddChildNodeByXPath(document, u"//A", document.createElement(u"N"), ChildSource::Move,
                                           ChildPosition::First);
    AddChildNode(document.documentElement(), added, ChildSource::Copy, ChildPosition::First);
    AddChildNode(document.documentElement(), added);
    EXPECT_EQ(document.xml(), u"<r><N/><A/><N/></r>");
    EXPECT_THROW(AddChildNodeByXPath(document, u"//X", added), _com_error);
}

TEST(XMLComparer, ComparesAttributesByTheirPlace) {
    const char16_t* base = u"<a x='1' y='2'><b k='1'/><c>text</c></a>";
    const struct {
        const char16_t* other;
        bool equal;
    } cases[] = {
        {u"<a xmlns:p='u' y='2' x='1'><c/><b k='1'/><d/></a>", true},
        {u"<a x='1' y='3'><b k='1'/></a>", false},
        {u"<a x='1' y='2'><b k='1' l=''/></a>", false},
        {u"<a x='1' y='2' k='1'><b/></a>", false},
    };
    for (const auto& [other, equal] : cases)
        EXPECT_EQ(CXMLComparer::IsEqual(Loaded(base), Loaded(other)), equal) << ToUtf8(other);
    EXPECT_FALSE(CXMLComparer::IsEqual(Loaded(u"<a p:q='r'/>"), Loaded(u"<a p='q:r'/>")));
}

TEST(Translator, PutsTextsInThePlaceOfKeys) {
    const auto document =
        Loaded(u"<a k='{ID_X}' l='{ID_X' m='{' n='{A}{B}' o='{}'><b k='ID}'>{ID_X}</b></a>");
    CTranslator::TranslateAttributeValues(document.selectSingleNode(u"//b"));
    EXPECT_EQ(document.xml(),
              u"<a k=\"##ID_X\" l=\"{ID_X\" m=\"{\" n=\"##A}{B\" o=\"##\"><b k=\"ID}\">{ID_X}</b></a>");
    ExpectError(ErrorCode::InvalidArgument, u"", [] { CTranslator::TranslateAttributeValues({}); });
}

TEST(CommunicationError, IsBuiltAndRecognised) {
    const std::u16string shortest = BuildCommunicationErrorDocument(u"busy", u"T'1");
    EXPECT_EQ(shortest, u"<?xml version=\"1.0\"?>\r\n<FDT xmlns:fdt=\"x-schema:FDTDataTypesSchema.xml\">"
                        u"<fdt:CommunicationError communicationError=\"busy\" tag=\"T'1\"/></FDT>");
    EXPECT_TRUE(IsCommunicationError(shortest));
    EXPECT_FALSE(IsCommunicationError(u"<FDT/>"));
    EXPECT_THROW(IsCommunicationError(u"busy"), CBaseException);
    EXPECT_NE(BuildCommunicationErrorDocument(u"", u"", u"7", u"<>")
                  .find(u" errorCode=\"7\" descriptor=\"&lt;&gt;\""),
              std::u16string::npos);
}

} // namespace
