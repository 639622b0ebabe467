// The string type of COM interfaces: UTF-16 with a length prefix, so that it can hold NUL characters.
#pragma once

#include "platform/com/Types.h"

#include <string>
#include <string_view>
#include <utility>

using BSTR = char16_t*;

BSTR SysAllocString(std::u16string_view text);
/// For binary content: `bytes` may be odd.
BSTR SysAllocStringByteLen(const void* data, uint32_t bytes);
void SysFreeString(BSTR text);
/// In UTF-16 code units; 0 for null.
uint32_t SysStringLen(const char16_t* text);
uint32_t SysStringByteLen(const char16_t* text);

/// The content of a BSTR; a null BSTR is the empty string.
inline std::u16string_view TextOf(const char16_t* text) { return {text ? text : u"", SysStringLen(text)}; }

/// Owns a BSTR. Only interface signatures need it: everywhere else a text is a std::u16string.
class Bstr {
public:
    Bstr() = default;
    explicit Bstr(std::u16string_view text)
        : m_text(SysAllocString(text)) {}
    Bstr(const Bstr& other)
        : m_text(other.m_text ? SysAllocString(other.View()) : nullptr) {}
    Bstr(Bstr&& other) noexcept
        : m_text(std::exchange(other.m_text, nullptr)) {}
    ~Bstr() { SysFreeString(m_text); }

    Bstr& operator=(Bstr other) noexcept {
        std::swap(m_text, other.m_text);
        return *this;
    }

    BSTR Get() const { return m_text; }
    std::u16string_view View() const { return TextOf(m_text); }
    std::u16string Text() const { return std::u16string(View()); }

    /// For an out argument: frees the current string first.
    BSTR* Out() {
        *this = {};
        return &m_text;
    }
    [[nodiscard]] BSTR Detach() { return std::exchange(m_text, nullptr); }

private:
    BSTR m_text = nullptr;
};
