// Interface and class ids, and their two text forms.
#pragma once

#include "platform/com/Types.h"

#include <compare>
#include <optional>
#include <string>
#include <string_view>

struct GUID {
    uint32_t Data1 = 0;
    uint16_t Data2 = 0;
    uint16_t Data3 = 0;
    uint8_t Data4[8] = {};

    constexpr auto operator<=>(const GUID&) const = default;
};

using IID = GUID;
using CLSID = GUID;

constexpr GUID GUID_NULL{};

/// Lower case without braces, the form of generated ids.
std::u16string GuidToText(const GUID& guid);

/// Upper case in braces, the form of class ids.
std::u16string StringFromCLSID(const GUID& guid);

/// A new random id.
GUID UuidCreate();

/// The id written as "B8464836-297A-4AD8-9862-E5A5B78FBB18", in either case, with or without braces; nothing
/// for a text of another form.
template <class Character>
constexpr std::optional<GUID> ParseGuid(std::basic_string_view<Character> text) {
    if (text.size() == 38 && text.front() == '{' && text.back() == '}')
        text = text.substr(1, 36);
    if (text.size() != 36)
        return std::nullopt;
    uint8_t bytes[16] = {};
    size_t digits = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const Character c = text[i];
        if (i == 8 || i == 13 || i == 18 || i == 23) {
            if (c != '-')
                return std::nullopt;
            continue;
        }
        int value = 0;
        if (c >= '0' && c <= '9')
            value = c - '0';
        else if (c >= 'a' && c <= 'f')
            value = c - 'a' + 10;
        else if (c >= 'A' && c <= 'F')
            value = c - 'A' + 10;
        else
            return std::nullopt;
        bytes[digits / 2] = static_cast<uint8_t>(bytes[digits / 2] << 4 | value);
        ++digits;
    }
    GUID guid;
    guid.Data1 = static_cast<uint32_t>(bytes[0]) << 24 | static_cast<uint32_t>(bytes[1]) << 16 |
                 static_cast<uint32_t>(bytes[2]) << 8 | bytes[3];
    guid.Data2 = static_cast<uint16_t>(bytes[4] << 8 | bytes[5]);
    guid.Data3 = static_cast<uint16_t>(bytes[6] << 8 | bytes[7]);
    for (size_t i = 0; i < 8; ++i)
        guid.Data4[i] = bytes[8 + i];
    return guid;
}

/// For constants: an invalid text does not compile.
consteval GUID MakeGuid(std::string_view text) { return ParseGuid(text).value(); }
