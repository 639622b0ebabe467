// Converts between UTF-16, which the DTM uses, and UTF-8, which files and the operating system use.
#pragma once

#include <string>
#include <string_view>

/// Unpaired surrogates become U+FFFD.
std::string ToUtf8(std::u16string_view text);

/// Invalid UTF-8 sequences become U+FFFD.
std::u16string FromUtf8(std::string_view text);
