/*
 * Pins down the edge cases of the text helpers, of a simple format for texts in streams and of
 * joining paths. The stream tests write to a ScriptedStream and read back from it; its fields hold
 * the bytes, limit how many are moved per call or make calls fail.
 */
#include "dtm/base/StringUtilities.h"
#include "dtm/base/Paths.h"
#include "tests/support/ScriptedStream.h"

#include <gmock/gmock.h>

using S = CStringUtilities;
using testing::ElementsAre;

TEST(StringUtilities, CutsAndCompares) {
    EXPECT_EQ(S::Trim(u" \t a b\r\n"), u"a b");
    EXPECT_EQ(S::Trim(u" \t "), u"");
    EXPECT_EQ(S::TrimRight(u" \t "), u"");
    EXPECT_EQ(S::TrimLeft(u" \u00a0"), u"\u00a0") << "only the four plain ones are space";
    // The second argument is a set of characters, any of which ends the search. If none occurs,
    // the whole text is returned.
    EXPECT_EQ(S::AfterLastOf(u"a/b\\c", u"/\\"), u"c");
    EXPECT_EQ(S::AfterLastOf(u"abc", u"/"), u"abc");
    EXPECT_EQ(S::BeforeFirstOf(u"a/b\\c", u"/\\"), u"a");
    EXPECT_EQ(S::Replace(u"{0} and {0}", u"{0}", u"x"), u"x and {0}");
    EXPECT_EQ(S::Substring(u"abc", 1, 2), u"bc");
    EXPECT_EQ(S::Substring(u"abc", 1, 3), u"") << "all of it or nothing";
    EXPECT_EQ(S::Substring(u"abc", 5, 1), u"");

    EXPECT_TRUE(S::Equals(u"gr\u00f6\u00dfe \u03b1", u"GR\u00d6\u00dfE \u0391", LetterCase::Ignore));
    EXPECT_FALSE(S::Equals(u"word", u"WORD", LetterCase::Match));
    EXPECT_FALSE(S::Equals(u"word", u"words", LetterCase::Ignore));
    // The micro sign becomes the Greek capital Mu, which lies outside Latin-1, so adding a fixed
    // offset to the letter would not do.
    EXPECT_EQ(S::ToUpper(u"\u00b5bar \u0436"), u"\u039cBAR \u0416");
}

TEST(StringUtilities, SplitsIntoOnePieceMoreThanThereAreSeparators) {
    // Split appends to what the vector already holds. Two separators give three pieces, one of
    // them empty, and an empty text still gives one.
    std::vector<std::u16string> pieces{u"kept"};
    S::Split(u"a,;b", pieces, u",;");
    S::Split(u"", pieces, u",");
    EXPECT_THAT(pieces, ElementsAre(u"kept", u"a", u"", u"b", u""));
}

TEST(StringUtilities, StoresTextsAsACountAndTheirBytes) {
    ScriptedStream stream;
    S::WriteToStream(u"", &stream);
    S::WriteToStream(u"A\u20ac", &stream);
    // The count is in bytes, lowest byte first: two characters make 4, followed by 41 00 AC 20.
    // The explicit length 12 is needed because the literal contains zeros.
    EXPECT_EQ(stream.content, std::string("\0\0\0\0\4\0\0\0A\0\xAC\x20", 12));

    const std::u16string large(100'000, u'x');
    S::WriteToStream(large, &stream);
    // The limit is odd, so parts can end in the middle of a character; 200,000 bytes need at least
    // 200 reads. It is set after writing, because a short write is an error.
    stream.most = 1001; // a stream may deliver less than it was asked for
    EXPECT_EQ(S::ReadFromStream(&stream), u"");
    EXPECT_EQ(S::ReadFromStream(&stream), u"A\u20ac");
    EXPECT_EQ(S::ReadFromStream(&stream), large);
}

TEST(StringUtilities, RefusesWhatTheStreamDoesNotHold) {
    using namespace std::string_literals;
    // In turn: no count, half a count, too few bytes, an odd count, and two huge counts. The huge
    // ones are even, so it is their size that must be refused.
    for (const auto& content :
         {""s, "\2\0"s, "\4\0\0\0A\0"s, "\3\0\0\0ABC"s, "\xFE\xFF\xFF\x7F"s, "\xFE\xFF\xFF\xFF"s}) {
        ScriptedStream stream;
        stream.content = content;
        EXPECT_THROW(S::ReadFromStream(&stream), std::runtime_error) << content.size();
    }
    ScriptedStream full;
    // Three bytes are fewer than the count needs, and writing does not go on with the rest.
    full.most = 3;
    EXPECT_THROW(S::WriteToStream(u"text", &full), std::runtime_error);
    EXPECT_THROW(S::WriteToStream(u"text", nullptr), std::invalid_argument);

    ScriptedStream broken;
    // E_FAIL is 0x80004005, which reads -2147467259 as a signed number in the message.
    broken.result = E_FAIL;
    try {
        S::WriteToStream(u"text", &broken);
        ADD_FAILURE();
    } catch (const std::runtime_error& e) {
        EXPECT_STREQ(e.what(),
                     "CStringUtilities::WriteToStream: Failed writing to stream. HRESULT=-2147467259");
    }
}

TEST(Paths, JoinWithOneSeparator) {
    // An empty folder stands for the current one here, whereas an empty URL part below gives just
    // a leading slash.
    EXPECT_EQ(CombinePath(u"", u"a.xml"), u".\\a.xml");
    EXPECT_EQ(CombinePath(u"b\\", u"a.xml"), u"b\\a.xml");
    EXPECT_EQ(CombinePath(u"b", u"a.xml"), u"b\\a.xml");
    EXPECT_EQ(CombineUrlPath(u"x/", u"y"), u"x/y");
    EXPECT_EQ(CombineUrlPath(u"", u"y"), u"/y");
    EXPECT_TRUE(GetModuleDirectory().ends_with(u'\\'));
}
