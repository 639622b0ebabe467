// Reads and writes an exact number of bytes on a stream of the frame.
#pragma once

#include "platform/com/Stream.h"

#include <algorithm>
#include <cstddef>

/// STG_E_READFAULT when the stream ends first.
HRESULT ReadBytes(IStream& stream, void* data, ULONG count);
/// STG_E_WRITEFAULT when the stream does not take them all.
HRESULT WriteBytes(IStream& stream, const void* data, ULONG count);

/// Reads `length` elements into the container. It grows in pieces, so that a corrupt length cannot allocate
/// more memory than the stream has bytes.
template <class Container>
HRESULT ReadInto(Container& container, IStream& stream, size_t length) {
    constexpr size_t pieceLength = 32'768;
    container.clear();
    while (container.size() < length) {
        const size_t start = container.size();
        container.resize(std::min(length, start + pieceLength));
        const size_t bytes = (container.size() - start) * sizeof(typename Container::value_type);
        if (const HRESULT result = ReadBytes(stream, container.data() + start, static_cast<ULONG>(bytes));
            FAILED(result))
            return result;
    }
    return S_OK;
}
