// The language of the process, as it is held in memory.
#pragma once

#include "dtm/base/LanguageFile.h"
#include "dtm/base/LanguageSupport.h"

#include <mutex>

class CLanguageSupportImpl final : public CLanguageSupport {
public:
    std::optional<std::u16string> FindText(std::u16string_view key) const override;
    bool HasText(std::u16string_view key) const override;
    void SetLanguageFromFile(std::u16string_view file, std::u16string_view lcid, OldTexts oldTexts) override;
    void SetLanguageFromString(std::u16string_view xml, std::u16string_view lcid, OldTexts oldTexts) override;
    std::u16string GetText(std::u16string_view key) const override;
    std::u16string GetErrorTextKey(uint16_t code) const override;
    std::u16string GetLCID() const override;
    void Clear() override;
    void SetMissingTextPrefix(std::u16string_view prefix) override;

private:
    bool IsLoaded(std::u16string_view file, std::u16string_view lcid) const;
    /// Installs a language that has been read completely. `file` is empty when it came from a string.
    void SetLanguage(LanguageTexts texts, std::u16string_view file, std::u16string_view lcid,
                     OldTexts oldTexts);

    mutable std::mutex m_mutex; // guards all below; never held while a file is read
    LanguageTexts m_texts;
    std::u16string m_file;
    std::u16string m_lcid;
    std::u16string m_missingTextPrefix = u"##";
};
