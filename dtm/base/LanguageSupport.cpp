/*
 * Holds the current language's texts behind one mutex and answers lookups with copies, so no
 * caller keeps a reference into a map that another thread may replace. Loading parses outside the
 * lock and then replaces texts, file and LCID together in SetLanguage, so a parse that throws
 * leaves the current language as it was.
 */
#include "dtm/base/LanguageSupportImpl.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"

#include <memory>
#include <utility>

std::optional<std::u16string> CLanguageSupportImpl::FindText(std::u16string_view key) const {
    const std::lock_guard lock(m_mutex);
    const auto found = m_texts.find(key);
    return found == m_texts.end() ? std::nullopt : std::optional(found->second);
}

bool CLanguageSupportImpl::HasText(std::u16string_view key) const {
    const std::lock_guard lock(m_mutex);
    return m_texts.contains(key);
}

std::u16string CLanguageSupportImpl::GetText(std::u16string_view key) const {
    const std::lock_guard lock(m_mutex);
    const auto found = m_texts.find(key);
    return found == m_texts.end() ? m_missingTextPrefix + std::u16string(key) : found->second;
}

std::u16string CLanguageSupportImpl::GetErrorTextKey(uint16_t code) const {
    return u"ERROR_TEXT_" + CConversions::int_to_string(code);
}

std::u16string CLanguageSupportImpl::GetLCID() const {
    const std::lock_guard lock(m_mutex);
    return m_lcid;
}

void CLanguageSupportImpl::Clear() {
    const std::lock_guard lock(m_mutex);
    m_texts.clear();
    m_file.clear();
    m_lcid.clear();
}

void CLanguageSupportImpl::SetMissingTextPrefix(std::u16string_view prefix) {
    const std::lock_guard lock(m_mutex);
    m_missingTextPrefix = prefix;
}

bool CLanguageSupportImpl::IsLoaded(std::u16string_view file, std::u16string_view lcid) const {
    const std::lock_guard lock(m_mutex);
    return m_file == file && m_lcid == lcid;
}

void CLanguageSupportImpl::SetLanguage(LanguageTexts texts, std::u16string_view file,
                                       std::u16string_view lcid, OldTexts oldTexts) {
    const std::lock_guard lock(m_mutex);
    // The merge moves over only the keys that the new map lacks, so new texts win: old keys A and
    // B with new keys B and C give the old A and the new B and C.
    if (oldTexts == OldTexts::Keep)
        texts.merge(m_texts);
    m_texts = std::move(texts);
    m_file = file;
    m_lcid = lcid;
}

void CLanguageSupportImpl::SetLanguageFromFile(std::u16string_view file, std::u16string_view lcid,
                                               OldTexts oldTexts) {
    // A file that is already loaded for this LCID is not read again, even if its content has
    // changed since; Clear forgets the file name and so makes the next call read it.
    PassOnErrors([&] {
        if (!IsLoaded(file, lcid))
            SetLanguage(ReadLanguage(CreateXMLLoader()->LoadFromFile(file, Validation::On), lcid), file, lcid,
                        oldTexts);
    });
}

void CLanguageSupportImpl::SetLanguageFromString(std::u16string_view xml, std::u16string_view lcid,
                                                 OldTexts oldTexts) {
    // The empty file name makes a later SetLanguageFromFile read its file even for the same LCID.
    PassOnErrors(
        [&] { SetLanguage(ReadLanguage(CreateXMLLoader()->LoadFromString(xml), lcid), {}, lcid, oldTexts); });
}

CLanguageSupport& GetLanguageSupport() {
    static CLanguageSupportImpl& language = *std::make_unique<CLanguageSupportImpl>().release();
    return language;
}
