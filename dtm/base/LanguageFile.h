// Reads the texts of one language from a language file.
#pragma once

#include "platform/xml/Dom.h"

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::u16string_view text) const { return std::hash<std::u16string_view>()(text); }
};

/// Texts by key. A lookup with a string view does not copy the key.
using LanguageTexts = std::unordered_map<std::u16string, std::u16string, TextHash, std::equal_to<>>;

/// The document's `languages` element gives a code to each LCID; the `locale` elements below an element with
/// a `key` hold the key's text in each language, by code. Throws ErrorCode::LanguageNotSupported for an LCID
/// that is not listed.
LanguageTexts ReadLanguage(const IXMLDOMDocument2& document, std::u16string_view lcid);
