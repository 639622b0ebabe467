/*
 * Allocates each string as one block: a header with the length in bytes, the text and zeros.
 * Callers hold a pointer to the text, and the other functions step back over the header to reach
 * the length or the block.
 */
#include "platform/com/Bstr.h"

#include <cstring>
#include <new>

namespace {
// The length in bytes precedes the text. It does not count the terminating NUL.
constexpr size_t Header = sizeof(uint64_t);

char* BlockOf(const char16_t* text) { return reinterpret_cast<char*>(const_cast<char16_t*>(text)) - Header; }
} // namespace

BSTR SysAllocStringByteLen(const void* data, uint32_t bytes) {
    auto* block = static_cast<char*>(::operator new(Header + bytes + 2 * sizeof(char16_t)));
    std::memcpy(block, &bytes, sizeof bytes);
    if (data)
        std::memcpy(block + Header, data, bytes);
    else
        std::memset(block + Header, 0, bytes);
    // Two NUL units also end an odd length: after 3 bytes, the unit at offset 4 is still zero and
    // inside the block.
    std::memset(block + Header + bytes, 0, 2 * sizeof(char16_t));
    return reinterpret_cast<BSTR>(block + Header);
}

BSTR SysAllocString(std::u16string_view text) {
    return SysAllocStringByteLen(text.data(), static_cast<uint32_t>(text.size() * sizeof(char16_t)));
}

void SysFreeString(BSTR text) {
    if (text)
        ::operator delete(BlockOf(text));
}

uint32_t SysStringByteLen(const char16_t* text) {
    uint32_t bytes = 0;
    if (text)
        std::memcpy(&bytes, BlockOf(text), sizeof bytes);
    return bytes;
}

// Rounds down: 5 bytes are 2 units.
uint32_t SysStringLen(const char16_t* text) { return SysStringByteLen(text) / sizeof(char16_t); }
