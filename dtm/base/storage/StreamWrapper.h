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
/// A variant is stored as its kind in 2 bytes and then its value as it is in memory; an object as the 16
/// bytes of its class id; what is none of these as text. That text has 4 bytes in front that count it with
/// the two zero bytes at its end, unlike the text of ReadString, which has no such end; null is the count 0
/// alone.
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
    /// An object in the stream is never created: it reads as a null one.
    Variant ReadVariant();
    /// Of objects only the null one can be stored.
    void WriteVariant(const Variant& value);

    /// Some frames hand over a stream that stands at its end: this one then goes back to the start.
    void FindInitialReadPosition();

    static ComPtr<IStream> CreateMemoryStream();

private:
    void CheckStream(const std::source_location& place = std::source_location::current()) const;

    ComPtr<IStream> m_stream;
    uint64_t m_savedPosition = 0;
};

/// In bytes; leaves the stream at its end.
uint64_t GetStreamSize(const ComPtr<IStream>& stream);
