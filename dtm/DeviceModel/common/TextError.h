// Creates a standard exception whose message is a text in the user's language.
#pragma once

#include "dtm/base/LanguageSupport.h"
#include "platform/text/Utf.h"

#include <stdexcept>
#include <string_view>

template <class Error = std::runtime_error>
Error TextError(std::u16string_view key) {
    return Error(ToUtf8(GetLanguageSupport().GetText(key)));
}
