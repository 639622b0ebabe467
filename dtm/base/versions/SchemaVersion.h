// The version of an FDT schema.
#pragma once

#include <compare>
#include <cstdint>
#include <string_view>

struct SchemaVersion {
    int32_t major = 0;
    int32_t minor = 0;
    int32_t release = 0;
    int32_t build = 0;

    /// With several dots each part is a field: "1.2.1.0". With one dot each digit after it is a field: "1.21"
    /// is 1.2.1. Fields that the text lacks keep their value. An invalid text is logged and changes nothing.
    void Parse(std::u16string_view text);

    /// The first field that differs decides, from major on.
    std::strong_ordering Compare(const SchemaVersion& other) const { return *this <=> other; }
    auto operator<=>(const SchemaVersion&) const = default;
};
