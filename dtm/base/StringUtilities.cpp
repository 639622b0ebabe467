/*
 * Text helpers without state, and a stored form of text for streams. Trimming and cutting rely on
 * the arithmetic of npos, so text without a match needs no branch of its own. WriteToStream and
 * ReadFromStream mirror each other: a 32-bit count of bytes, then the UTF-16 units as they lie in
 * memory. Both turn a failed HRESULT into an exception through CheckResult.
 */
#include "dtm/base/StringUtilities.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/storage/StreamBytes.h"
#include "platform/text/CaseMapping.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "stored texts are written as they lie in memory");

namespace {
constexpr std::u16string_view Spaces = u"\t\n\r ";

// Maps each UTF-16 unit alone, so the length never changes and one character can't become two.
std::u16string Map(std::u16string_view text, char16_t (*map)(char16_t)) {
    std::u16string mapped(text);
    std::transform(mapped.begin(), mapped.end(), mapped.begin(), map);
    return mapped;
}

void CheckStream(const IStream* stream, const char* operation) {
    if (!stream)
        throw std::invalid_argument(std::string(operation) + ": Stream is null");
}

void CheckResult(HRESULT result, std::u16string_view pattern) {
    if (FAILED(result))
        throw std::runtime_error(
            ToUtf8(CStringUtilities::Replace(pattern, u"{0}", CConversions::long_to_string(result))));
}
} // namespace

bool CStringUtilities::IsSpace(char16_t character) { return Spaces.find(character) != Spaces.npos; }

bool CStringUtilities::Equals(std::u16string_view a, std::u16string_view b, LetterCase letterCase) {
    if (letterCase == LetterCase::Match)
        return a == b;
    // The form of std::equal with both ends also compares the lengths, so a mere prefix is not
    // equal.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char16_t x, char16_t y) { return x == y || ToLowerCase(x) == ToLowerCase(y); });
}

std::u16string CStringUtilities::ToLower(std::u16string_view text) { return Map(text, ToLowerCase); }
std::u16string CStringUtilities::ToUpper(std::u16string_view text) { return Map(text, ToUpperCase); }

std::u16string CStringUtilities::TrimLeft(std::u16string_view text) {
    // For empty or blank text the search gives npos; min turns that into size(), because substr
    // throws for a start beyond the end.
    return std::u16string(text.substr(std::min(text.find_first_not_of(Spaces), text.size())));
}

std::u16string CStringUtilities::TrimRight(std::u16string_view text) {
    // For text of only spaces, npos + 1 wraps to 0 and the result is empty.
    return std::u16string(text.substr(0, text.find_last_not_of(Spaces) + 1));
}

std::u16string CStringUtilities::Trim(std::u16string_view text) {
    return TrimLeft(text.substr(0, text.find_last_not_of(Spaces) + 1));
}

std::u16string CStringUtilities::AfterLastOf(std::u16string_view text, std::u16string_view characters) {
    return std::u16string(text.substr(text.find_last_of(characters) + 1));
}

std::u16string CStringUtilities::BeforeFirstOf(std::u16string_view text, std::u16string_view characters) {
    return std::u16string(text.substr(0, text.find_first_of(characters)));
}

std::u16string CStringUtilities::Replace(std::u16string_view text, std::u16string_view search,
                                         std::u16string_view replacement) {
    std::u16string replaced(text);
    // An empty search would be found at 0 and put the replacement in front, so it counts as no
    // match.
    const size_t at = search.empty() ? text.npos : text.find(search);
    if (at != text.npos)
        replaced.replace(at, search.size(), replacement);
    return replaced;
}

bool CStringUtilities::Contains(std::u16string_view text, std::u16string_view part) {
    return text.find(part) != text.npos;
}

std::u16string CStringUtilities::Substring(std::u16string_view text, size_t start, size_t length) {
    // Checking the length first keeps the subtraction from wrapping, and subtracting avoids an
    // overflow of start + length. With 5 characters and length 2, start 3 is the last that fits.
    const bool isThere = length <= text.size() && start <= text.size() - length;
    return std::u16string(isThere ? text.substr(start, length) : std::u16string_view());
}

void CStringUtilities::Split(std::u16string_view text, std::vector<std::u16string>& pieces,
                             std::u16string_view separators) {
    // Each separator character cuts on its own: "a;;b" at ";" gives "a", "" and "b". Empty text
    // gives one empty piece.
    for (size_t end; (end = text.find_first_of(separators)) != text.npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
}

void CStringUtilities::WriteToStream(std::u16string_view text, IStream* stream) {
    CheckStream(stream, "CStringUtilities::WriteToStream");
    // ReadFromStream takes the count as signed, so the limit is 2147483647 bytes, which allows
    // 1073741823 units.
    if (text.size() > std::numeric_limits<int32_t>::max() / sizeof(char16_t))
        throw std::runtime_error("CStringUtilities::WriteToStream: The text is too long");
    const auto write = [stream](const void* data, uint32_t count) {
        CheckResult(WriteBytes(*stream, data, count),
                    u"CStringUtilities::WriteToStream: Failed writing to stream. HRESULT={0}");
    };
    const auto count = static_cast<uint32_t>(text.size() * sizeof(char16_t));
    write(&count, sizeof count);
    if (count > 0)
        write(text.data(), count);
}

std::u16string CStringUtilities::ReadFromStream(IStream* stream) {
    CheckStream(stream, "CStringUtilities::ReadFromStream");
    constexpr std::u16string_view failure =
        u"CStringUtilities::ReadFromStream: Failed reading from stream. HRESULT={0}";
    int32_t count = 0;
    CheckResult(ReadBytes(*stream, &count, sizeof count), failure);
    // An odd count would end in the middle of a UTF-16 unit; 7 bytes would be three and a half.
    if (count < 0 || count % sizeof(char16_t) != 0)
        throw std::runtime_error("CStringUtilities::ReadFromStream: The byte count is not valid");
    std::u16string text;
    CheckResult(ReadInto(text, *stream, count / sizeof(char16_t)), failure);
    return text;
}
