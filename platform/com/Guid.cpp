#include "platform/com/Guid.h"

#include <random>

namespace {
std::u16string Write(const GUID& guid, const char* digits) {
    std::u16string text;
    const auto add = [&](uint32_t value, int count) {
        while (count-- > 0)
            text += static_cast<char16_t>(digits[(value >> (4 * count)) & 15]);
    };
    add(guid.Data1, 8);
    text += u'-';
    add(guid.Data2, 4);
    text += u'-';
    add(guid.Data3, 4);
    text += u'-';
    for (int i = 0; i < 8; ++i) {
        if (i == 2)
            text += u'-';
        add(guid.Data4[i], 2);
    }
    return text;
}
} // namespace

std::u16string GuidToText(const GUID& guid) { return Write(guid, "0123456789abcdef"); }

std::u16string StringFromCLSID(const GUID& guid) { return u"{" + Write(guid, "0123456789ABCDEF") + u"}"; }

GUID UuidCreate() {
    std::random_device random;
    GUID guid;
    guid.Data1 = random();
    const uint32_t middle = random();
    guid.Data2 = static_cast<uint16_t>(middle);
    guid.Data3 = static_cast<uint16_t>((middle >> 16 & 0x0FFF) | 0x4000); // version 4: random
    for (int i = 0; i < 8; i += 4) {
        const uint32_t part = random();
        for (int k = 0; k < 4; ++k)
            guid.Data4[i + k] = static_cast<uint8_t>(part >> (8 * k));
    }
    guid.Data4[0] = static_cast<uint8_t>((guid.Data4[0] & 0x3F) | 0x80);
    return guid;
}
