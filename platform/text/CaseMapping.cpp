#include "platform/text/CaseMapping.h"

#include <clocale>
#include <cwctype>

namespace {
/// The process locale cannot be used: a user interface may change it.
locale_t Unicode() {
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return locale;
}

bool IsAscii(char16_t character) { return character < 0x80; }

char16_t Map(char16_t character, wint_t (*map)(wint_t, locale_t)) {
    const locale_t locale = Unicode();
    const wint_t mapped = locale ? map(character, locale) : character;
    return mapped <= 0xFFFF ? static_cast<char16_t>(mapped) : character;
}
} // namespace

char16_t ToLowerCase(char16_t character) {
    if (IsAscii(character))
        return character >= u'A' && character <= u'Z' ? character + 32 : character;
    return Map(character, towlower_l);
}

char16_t ToUpperCase(char16_t character) {
    if (IsAscii(character))
        return character >= u'a' && character <= u'z' ? character - 32 : character;
    return Map(character, towupper_l);
}
