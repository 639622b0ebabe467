// Documents as other frames and channels write them.
#pragma once

#include "platform/text/Utf.h"

#include <regex>
#include <vector>

/// A document with the usual prefix "fdt", written in three other valid forms: with another prefix, with the
/// data types as the default namespace, and with a prefix before every name.
inline std::vector<std::u16string> InOtherForms(std::u16string_view document) {
    using Change = std::pair<const char*, const char*>;
    constexpr Change prefixOwnElements{"(</?)([A-Z])", "$1own:$2"};
    const std::vector<Change> forms[] = {
        {{"\\bfdt([:=])", "types$1"}},
        {prefixOwnElements,
         {"(</?)fdt:", "$1"},
         {" xmlns=(.x-schema:(?!FDTDataTypes))", " xmlns='x-schema:FDTDataTypesSchema.xml' xmlns:own=$1"}},
        {prefixOwnElements,
         {" xmlns=", " xmlns:own="},
         {"(<own:[^>]* )([a-z]\\w*=)", "$1own:$2"},
         {"(<fdt:[^>]* )([a-z]\\w*=)", "$1fdt:$2"}},
    };
    std::vector<std::u16string> written;
    for (const std::vector<Change>& changes : forms) {
        std::string text = ToUtf8(document);
        for (const auto& [pattern, replacement] : changes)
            for (std::string before; before != text;)
                text = std::regex_replace(before = text, std::regex(pattern), replacement);
        written.push_back(FromUtf8(text));
    }
    return written;
}
