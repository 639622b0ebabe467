// String helpers: trimming, splitting, comparing and storing in streams.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct IStream;

enum class LetterCase : bool { Match, Ignore };

class CStringUtilities {
public:
    /// Tab, line feed, carriage return and blank only.
    static bool IsSpace(char16_t character);
    static bool Equals(std::u16string_view a, std::u16string_view b, LetterCase letterCase);
    static std::u16string ToLower(std::u16string_view text);
    static std::u16string ToUpper(std::u16string_view text);
    static std::u16string TrimLeft(std::u16string_view text);
    static std::u16string TrimRight(std::u16string_view text);
    static std::u16string Trim(std::u16string_view text);
    /// The whole text when none of the characters occurs.
    static std::u16string AfterLastOf(std::u16string_view text, std::u16string_view characters);
    static std::u16string BeforeFirstOf(std::u16string_view text, std::u16string_view characters);
    /// Only the first occurrence.
    static std::u16string Replace(std::u16string_view text, std::u16string_view search,
                                  std::u16string_view replacement);
    static bool Contains(std::u16string_view text, std::u16string_view part);
    /// Empty when the text is too short.
    static std::u16string Substring(std::u16string_view text, size_t start, size_t length);
    /// Appends the pieces to the list; a text with k separators has k + 1 pieces.
    static void Split(std::u16string_view text, std::vector<std::u16string>& pieces,
                      std::u16string_view separators);

    /// The stored form of a text: a 32-bit byte count and the UTF-16LE text. Failures are standard
    /// exceptions.
    static void WriteToStream(std::u16string_view text, IStream* stream);
    static std::u16string ReadFromStream(IStream* stream);
};
