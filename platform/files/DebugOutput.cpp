#include "platform/files/DebugOutput.h"

#include "platform/text/Utf.h"

#include <cstdio>

void OutputDebugString(std::u16string_view text) {
    // One call, so that the lines of two threads do not mix.
    const std::string line = ToUtf8(text) + '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);
}
