/*
 * Turns a language document into a map from key to text in two passes: the LCID is first resolved
 * to a language code, then the locale elements with that code are collected.
 */
#include "dtm/base/LanguageFile.h"

#include "dtm/base/BaseException.h"

namespace {
std::u16string LanguageCode(const IXMLDOMDocument2& document, std::u16string_view lcid) {
    for (const IXMLDOMNode& language : document.selectNodes(u"//languages/language"))
        if (auto code = language.getAttribute(u"code"); code && language.getAttribute(u"lcid") == lcid)
            return *std::move(code);
    throw CBaseException(ErrorCode::LanguageNotSupported, std::u16string(lcid));
}
} // namespace

LanguageTexts ReadLanguage(const IXMLDOMDocument2& document, std::u16string_view lcid) {
    const std::u16string code = LanguageCode(document, lcid);
    LanguageTexts texts;
    for (const IXMLDOMNode& locale : document.selectNodes(u"//locale")) {
        if (locale.getAttribute(u"code") != code)
            continue;
        // A locale whose parent has no key is skipped; for a repeated key the last one selected
        // wins.
        if (auto key = locale.parentNode().getAttribute(u"key"))
            texts.insert_or_assign(*std::move(key), locale.text());
    }
    return texts;
}
