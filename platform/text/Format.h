// Checked printf-style formatting, for patterns that come from tables or language files.
#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

/// One argument of a pattern: a whole number, a floating-point number or a text.
class FormatArgument {
public:
    FormatArgument(std::signed_integral auto value)
        : m_value(static_cast<int64_t>(value)) {}
    FormatArgument(std::unsigned_integral auto value)
        : m_value(static_cast<uint64_t>(value)) {}
    FormatArgument(double value)
        : m_value(value) {}
    FormatArgument(std::u16string_view value)
        : m_value(value) {}
    FormatArgument(const std::u16string& value)
        : m_value(std::u16string_view(value)) {}
    FormatArgument(const char16_t* value)
        : m_value(std::u16string_view(value)) {}

    const auto& Value() const { return m_value; }

private:
    std::variant<int64_t, uint64_t, double, std::u16string_view> m_value;
};

/// Formats the arguments with a printf pattern ("%d", "%04x", "%.3f", "%s"; length modifiers such as l and
/// I64 are skipped), always in the C locale. Negative integers under %u and %x are written as 32-bit
/// patterns. No pattern causes undefined behaviour: one that does not match its arguments, or asks for a
/// width or precision above 100, is returned unchanged and `fits` is set to false. Surplus arguments are
/// ignored.
std::u16string FormatText(std::u16string_view pattern, std::initializer_list<FormatArgument> arguments,
                          bool* fits = nullptr);
