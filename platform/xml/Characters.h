// Which characters XML allows in text and in names.
#pragma once

#include <string>
#include <string_view>

namespace Xml {

/// The text up to its first NUL, with U+FFFD for every other character that XML cannot hold.
std::u16string Sanitize(std::u16string_view text);

/// The same for a comment, which cannot hold "--" or end in "-" either.
std::u16string SanitizeComment(std::u16string_view text);

/// Blanks, tabs and line breaks only; also for an empty text.
bool IsBlank(std::u16string_view text);

// These accept every character above 127: only the parser knows which of them a name may contain.
bool IsNameStart(char16_t character);
bool IsNameCharacter(char16_t character);

} // namespace Xml
