// The texts of the current user-interface language.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Whether texts that a newly loaded language lacks are kept from the previous one.
enum class OldTexts : bool { Drop, Keep };

/// Thread-safe: a lookup never sees a half-loaded language.
class CLanguageSupport {
public:
    virtual ~CLanguageSupport() = default;

    /// Empty when the language has no text for the key.
    virtual std::optional<std::u16string> FindText(std::u16string_view key) const = 0;
    virtual bool HasText(std::u16string_view key) const = 0;
    /// Loads the texts of one language from a language file or from its content. Throws InvalidXml if it is
    /// not a language file and LanguageNotSupported if it lacks the language; the current texts then stay.
    virtual void SetLanguageFromFile(std::u16string_view file, std::u16string_view lcid,
                                     OldTexts oldTexts) = 0;
    virtual void SetLanguageFromString(std::u16string_view xml, std::u16string_view lcid,
                                       OldTexts oldTexts) = 0;
    /// Returns "##" and the key when the language has no text for it.
    virtual std::u16string GetText(std::u16string_view key) const = 0;
    virtual std::u16string GetErrorTextKey(uint16_t code) const = 0;
    virtual std::u16string GetLCID() const = 0;
    virtual void Clear() = 0;
    virtual void SetMissingTextPrefix(std::u16string_view prefix) = 0;
};

/// The language of the process. It is never destroyed, because threads may still use it during static
/// destruction.
CLanguageSupport& GetLanguageSupport();
