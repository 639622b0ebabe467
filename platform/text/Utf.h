// Between UTF-16, the text of the DTM, and UTF-8, the text of files and of this machine.
#pragma once

#include <string>
#include <string_view>

/// Unpaired surrogates become U+FFFD.
std::string ToUtf8(std::u16string_view text);

/// Bytes that are no UTF-8 become U+FFFD.
std::u16string FromUtf8(std::string_view text);
