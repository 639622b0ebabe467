// A stream in memory that can be told to misbehave.
#pragma once

#include "platform/com/Stream.h"

#include <algorithm>
#include <cstring>
#include <string>

/// Lives on the stack: references are not counted.
class ScriptedStream final : public IStream {
public:
    std::string content;
    size_t position = 0;
    /// What Read and Write answer, and the most bytes that one call moves.
    HRESULT result = S_OK;
    ULONG most = 0xFFFFFFFF;

    HRESULT QueryInterface(const GUID&, void**) override { return E_NOINTERFACE; }
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }

    HRESULT Read(void* data, ULONG count, ULONG* read) override {
        const size_t moved = std::min<size_t>({count, most, content.size() - position});
        std::memcpy(data, content.data() + position, moved);
        position += moved;
        *read = static_cast<ULONG>(moved);
        return result;
    }
    HRESULT Write(const void* data, ULONG count, ULONG* written) override {
        *written = std::min(count, most);
        content.append(static_cast<const char*>(data), *written);
        return result;
    }
    HRESULT Seek(int64_t, DWORD, uint64_t*) override { return E_NOTIMPL; }
};
