// The texts of the current user-interface language.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// What becomes of the texts that a newly loaded language lacks.
enum class OldTexts : bool { Drop, Keep };

/// Any thread may ask; a lookup never sees a half-loaded language.
class CLanguageSupport {
public:
    virtual ~CLanguageSupport() = default;

    /// Nothing when the language has no text for the key.
    virtual std::optional<std::u16string> FindText(std::u16string_view key) const = 0;
    virtual bool HasText(std::u16string_view key) const = 0;
    /// Loads the texts of one language from a language file or from its content.
    /// Errors: InvalidXml for what is no language file, LanguageNotSupported for one
    /// without the language; the current texts then stay.
    virtual void SetLanguageFromFile(std::u16string_view file, std::u16string_view lcid,
                                     OldTexts oldTexts) = 0;
    virtual void SetLanguageFromString(std::u16string_view xml, std::u16string_view lcid,
                                       OldTexts oldTexts) = 0;
    /// Always answers: "##" and the key when the language has no text for it.
    virtual std::u16string GetText(std::u16string_view key) const = 0;
    virtual std::u16string GetErrorTextKey(uint16_t code) const = 0;
    virtual std::u16string GetLCID() const = 0;
    virtual void Clear() = 0;
    virtual void SetMissingTextPrefix(std::u16string_view prefix) = 0;
};

/// The language of the process. Never destroyed: threads may still ask when static objects go.
CLanguageSupport& GetLanguageSupport();
