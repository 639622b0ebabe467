/*
 * Checks how texts are loaded from XML for one language and then looked up by key. A load names
 * the XML, an lcid and whether older texts are kept or dropped, and a failed load has to leave the
 * previous state in place. Most tests use an object of their own; the last one changes the shared
 * object of GetLanguageSupport, from which CBaseException takes its messages.
 */
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupportImpl.h"
#include "platform/files/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <thread>

namespace {
// An lcid leads to a code, and the code selects the locale of each text. B has no German text,
// which is what makes Keep and Drop differ, and the entry without a key must not stop a load.
constexpr auto File =
    u"<Texts><languages><language lcid='1033' code='en'/><language lcid='1031' code='de'/></languages>"
    u"<Text key='A'><locale code='en'>one</locale><locale code='de'>eins</locale></Text>"
    u"<Text key='B'><locale code='en'>two &amp; a half</locale></Text>"
    u"<Text><locale code='en'>nobody's</locale></Text></Texts>";
} // namespace

TEST(LanguageSupport, AnswersWithTheTextsOfTheLatestLanguage) {
    CLanguageSupportImpl language;
    // A missing text is answered with a prefix and the key, so it can be seen where it is used.
    EXPECT_EQ(language.GetText(u"A"), u"##A");
    language.SetLanguageFromString(File, u"1033", OldTexts::Drop);
    EXPECT_EQ(language.GetText(u"B"), u"two & a half");

    // German replaces A, but B exists in English alone and survives because of Keep. The same load
    // with Drop removes it.
    language.SetLanguageFromString(File, u"1031", OldTexts::Keep);
    EXPECT_EQ(language.GetText(u"A"), u"eins");
    EXPECT_EQ(language.GetText(u"B"), u"two & a half");
    language.SetLanguageFromString(File, u"1031", OldTexts::Drop);
    EXPECT_EQ(language.GetLCID(), u"1031");
    EXPECT_FALSE(language.HasText(u"B"));
    EXPECT_EQ(language.FindText(u"B"), std::nullopt);
    language.SetMissingTextPrefix(u"");
    EXPECT_EQ(language.GetText(u"B"), u"B");
    language.Clear();
    EXPECT_EQ(language.GetLCID(), u"");
    EXPECT_FALSE(language.HasText(u"A"));
    EXPECT_EQ(language.GetErrorTextKey(0), u"ERROR_TEXT_0");
}

TEST(LanguageSupport, KeepsItsTextsWhenALanguageCannotBeLoaded) {
    CLanguageSupportImpl language;
    language.SetLanguageFromString(File, u"1033", OldTexts::Drop);
    // Loading with Drop is the strict case: the old texts can survive a failure only if they are
    // not dropped before the new ones are ready.
    const auto failure = [&](std::u16string_view xml, std::u16string_view lcid) {
        return KeepError([&] { language.SetLanguageFromString(xml, lcid, OldTexts::Drop); });
    };
    EXPECT_EQ(failure(File, u"1036").GetErrorCode(), ErrorCode::LanguageNotSupported);
    EXPECT_EQ(failure(File, u"1036").GetDescription(), u"1036");
    // The quote has to count as part of the value. Pasted into a query, this lcid would match the
    // language 1033.
    EXPECT_EQ(failure(File, u"' or @lcid='1033").GetErrorCode(), ErrorCode::LanguageNotSupported);
    EXPECT_EQ(failure(u"<Texts>", u"1033").GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_EQ(language.GetLCID(), u"1033");
    EXPECT_EQ(language.GetText(u"A"), u"one");
}

TEST(LanguageSupport, ReadsAFileOnce) {
    const TemporaryFolder folder;
    const auto file = folder.File(u"Language.xml");
    CLanguageSupportImpl language;
    // The file does not exist yet. This failure must not be remembered for the path, since the
    // next load has to succeed.
    EXPECT_EQ(KeepError([&] { language.SetLanguageFromFile(file, u"1033", OldTexts::Drop); }).GetErrorCode(),
              ErrorCode::InvalidXml);
    ASSERT_TRUE(ReplaceFileContent(file, ToUtf8(File)));
    language.SetLanguageFromFile(file, u"1033", OldTexts::Drop);
    // The new content has no language 1033, so the following load can succeed only with the
    // content read before.
    ASSERT_TRUE(ReplaceFileContent(file, "<changed/>"));
    language.SetLanguageFromFile(file, u"1033", OldTexts::Drop);
    EXPECT_EQ(language.GetText(u"A"), u"one");
}

TEST(LanguageSupport, NeverShowsAHalfLoadedLanguage) {
    CLanguageSupportImpl language;
    language.SetLanguageFromString(File, u"1033", OldTexts::Drop);
    // Both languages have a text for A, so it must be found at any moment, even during a switch.
    // The thread is declared after the language object and is therefore stopped and joined before
    // that object is destroyed.
    std::jthread reader([&](const std::stop_token& stop) {
        while (!stop.stop_requested())
            EXPECT_TRUE(language.HasText(u"A"));
    });
    for (int i = 0; i < 20; ++i)
        language.SetLanguageFromString(File, i % 2 ? u"1033" : u"1031", OldTexts::Drop);
}

TEST(BaseException, SpeaksTheCurrentLanguage) {
    GetLanguageSupport().SetLanguageFromString(
        u"<T><languages><language lcid='1031' code='de'/></languages>"
        u"<Text key='ERROR_TEXT_538'><locale code='de'>DTM ist besch\u00e4ftigt</locale></Text></T>",
        u"1031", OldTexts::Drop);
    // The key ERROR_TEXT_538 belongs to Busy. Timeout has no text in this XML and falls back to
    // its default.
    EXPECT_EQ(CBaseException(ErrorCode::Busy).GetMessage(), u"DTM ist besch\u00e4ftigt");
    EXPECT_EQ(CBaseException(ErrorCode::Timeout).GetMessage(), u"Timeout");
    // The object is shared, so texts left in it would change the messages seen by later tests.
    GetLanguageSupport().Clear();
    EXPECT_EQ(CBaseException(ErrorCode::Busy).GetMessage(), u"DTM is busy");
}
