// The records that the DTM keeps in a stream of the frame.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/Stream.h"
#include "platform/com/Variant.h"

#include <source_location>
#include <span>
#include <string>
#include <string_view>

/// Reads and writes one record at a time, all of them least significant byte first. A stream that fails, ends
/// too early or does not take everything throws ErrorCode::Stream, WriteString a standard exception. Without
/// a stream everything throws ErrorCode::NotInitialized, variants ErrorCode::Stream.
///
/// A variant is stored as its 2-byte VARTYPE followed by its value: a scalar as it is in memory, an object as
/// its 16-byte class id, anything else as text. That text has a 4-byte length that includes its two
/// terminating zero bytes, unlike the text of ReadString, which has no terminator. A null text is the length
/// 0 alone.
class CStreamWrapper {
public:
    explicit CStreamWrapper(ComPtr<IStream> stream)
        : m_stream(std::move(stream)) {}

    void StoreSeekPointer();
    void RestoreSeekPointer();
    uint64_t GetBytesLeft();

    uint32_t ReadDWORD();
    void WriteDWORD(uint32_t value);
    std::u16string ReadString();
    /// The bytes alone, without a count.
    void WriteBlock(std::span<const uint8_t> bytes);
    void WriteString(std::u16string_view text);
    /// A stored object is never instantiated: it is read as a null pointer.
    Variant ReadVariant();
    /// The only object that can be stored is the null pointer.
    void WriteVariant(const Variant& value);

    /// Rewinds the stream if it is positioned at its end, as some frames hand it over.
    void FindInitialReadPosition();

    static ComPtr<IStream> CreateMemoryStream();

private:
    void CheckStream(const std::source_location& place = std::source_location::current()) const;

    ComPtr<IStream> m_stream;
    uint64_t m_savedPosition = 0;
};

/// In bytes; leaves the stream at its end.
uint64_t GetStreamSize(const ComPtr<IStream>& stream);
