#include "platform/text/Utf.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <gmock/gmock.h>

namespace {
using Utilities = CGlobalUtilities;

TEST(GlobalUtilities, ToULongTakesWhatItCan) {
    for (const auto& [text, number] : {std::pair{u" +12ab", 12U},
                                       {u"-1", 4294967295U},
                                       {u"-2", 4294967294U},
                                       {u"4294967296", 4294967295U},
                                       {u"99999999999999999999999", 4294967295U},
                                       {u"ab", 0U},
                                       {u" ", 0U},
                                       {u"", 0U}})
        EXPECT_EQ(Utilities::ToULong(text), number) << ToUtf8(text);
}

TEST(GlobalUtilities, HalvesRoundAwayFromZero) {
    for (const auto& [value, decimals, rounded] : {std::tuple{2.345, 2, 2.35},
                                                   {-2.345, 2, -2.35},
                                                   {2.344, 2, 2.34},
                                                   {0.5, 0, 1.0},
                                                   {1250.0, -2, 1300.0}})
        EXPECT_DOUBLE_EQ(Utilities::RoundToDecimals(value, decimals), rounded);
}

TEST(GlobalUtilities, OnlySetAttributeValueCreatesAttributes) {
    EXPECT_FALSE(Utilities::LoadXMLFromString(u"<a>"));
    const auto document = Utilities::LoadXMLFromString(u"<a xmlns='x-schema:Missing.xml' empty=''><b/></a>");
    EXPECT_EQ(Utilities::GetNodeValue(document, u"//@empty", u"default"), u"");
    EXPECT_EQ(Utilities::GetNodeValue(document, u"//b/@c", u"default"), u"default");

    EXPECT_FALSE(Utilities::SetNodeValue(document, u"//b/@c", u"1"));
    EXPECT_FALSE(Utilities::SetAttributeValue(document, u"//missing", u"c", u"1"));
    EXPECT_FALSE(Utilities::SetAttributeValue({}, u"//b", u"c", u"1"));
    EXPECT_TRUE(Utilities::SetAttributeValue(document, u"//b", u"c", u"1"));
    EXPECT_TRUE(Utilities::SetNodeValue(document, u"//b/@c", u"2"));
    EXPECT_TRUE(Utilities::SetAttributeValue(document.documentElement(), u"", u"empty", u"3"));
    EXPECT_EQ(Utilities::GetNodeValue(document, u"//b/@c") + Utilities::GetNodeValue(document, u"//@empty"),
              u"23");
}

TEST(GlobalUtilities, ReplaceChildrenCopies) {
    const auto target = Utilities::LoadXMLFromString(u"<a><old/></a>").documentElement();
    const auto source = Utilities::LoadXMLFromString(u"<b><c><d/></c><e/></b>").documentElement();
    Utilities::ReplaceChildren(target, source);
    EXPECT_EQ(ToUtf8(target.xml()), "<a><c><d/></c><e/></a>");
    EXPECT_EQ(source.childNodes().size(), 2U);
}

TEST(Guard, TellsTheDebuggerWhatWasCaughtAndWhere) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Guarded([] { throw std::runtime_error("broken"); }));
    EXPECT_EQ(Guarded(E_FAIL, []() -> HRESULT { throw _com_error(E_POINTER, u"no page"); }), E_FAIL);
    EXPECT_TRUE(Guarded([] {}));
    EXPECT_THAT(
        testing::internal::GetCapturedStderr(),
        testing::MatchesRegex(".*UtilitiesTest.cpp:[0-9]+: broken\n.*: COM error 0x80004003: no page\n"));
}
} // namespace
