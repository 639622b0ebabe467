#include "dtm/base/storage/StreamWrapper.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/Logger.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/StringUtilities.h"
#include "dtm/base/storage/StreamBytes.h"
#include "platform/text/Utf.h"

#include <bit>
#include <stdexcept>
#include <vector>

static_assert(std::endian::native == std::endian::little, "stored values are written as they lie in memory");

namespace {
constexpr ULONG TextEnd = sizeof(char16_t);
constexpr ULONG ClassIdSize = 16;

/// Converts the COM errors of the helpers below into the error of the public operation.
template <class Body>
auto OnStream(Body body, const std::source_location& place = std::source_location::current()) {
    try {
        return body();
    } catch (const _com_error& error) {
        throw CBaseException(ErrorCode::Stream, CConversions::long_to_string(error.Error()), place);
    }
}

void Read(IStream& stream, void* data, ULONG count) { CheckError(ReadBytes(stream, data, count)); }
void Write(IStream& stream, const void* data, ULONG count) { CheckError(WriteBytes(stream, data, count)); }

uint64_t Seek(IStream& stream, int64_t move, STREAM_SEEK origin) {
    uint64_t position = 0;
    CheckError(stream.Seek(move, origin, &position));
    return position;
}

/// The bytes of a value that is stored as it is in memory; 0 for every other kind.
ULONG StoredSize(VARTYPE kind) {
    switch (kind) {
    case VT_I1:
    case VT_UI1:
        return 1;
    case VT_I2:
    case VT_UI2:
    case VT_BOOL:
        return 2;
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_UINT:
    case VT_R4:
    case VT_ERROR:
        return 4;
    case VT_I8:
    case VT_UI8:
    case VT_R8:
    case VT_CY:
    case VT_DATE:
        return 8;
    default:
        return 0;
    }
}

Variant ReadText(IStream& stream) {
    ULONG count = 0;
    Read(stream, &count, sizeof count);
    std::vector<uint8_t> bytes;
    CheckError(ReadInto(bytes, stream, count));

    VARIANT text;
    text.vt = VT_BSTR;
    text.bstrVal = nullptr;
    if (count == 0)
        return Variant::Attach(text);
    if (count < TextEnd || bytes[count - 2] != 0 || bytes[count - 1] != 0)
        throw _com_error(STG_E_READFAULT);
    text.bstrVal = SysAllocStringByteLen(bytes.data(), count - TextEnd);
    return Variant::Attach(text);
}

void WriteText(IStream& stream, const Variant& value) {
    const char16_t* text = value.Get().bstrVal;
    const ULONG count = text ? SysStringByteLen(text) + TextEnd : 0;
    Write(stream, &count, sizeof count);
    if (text)
        Write(stream, text, count);
}
} // namespace

void CStreamWrapper::CheckStream(const std::source_location& place) const {
    if (!m_stream)
        throw CBaseException(ErrorCode::NotInitialized, {}, place);
}

void CStreamWrapper::StoreSeekPointer() {
    CheckStream();
    m_savedPosition = OnStream([&] { return Seek(*m_stream.Get(), 0, STREAM_SEEK_CUR); });
}

void CStreamWrapper::RestoreSeekPointer() {
    CheckStream();
    OnStream([&] { Seek(*m_stream.Get(), static_cast<int64_t>(m_savedPosition), STREAM_SEEK_SET); });
}

uint64_t CStreamWrapper::GetBytesLeft() {
    CheckStream();
    return OnStream([&] {
        IStream& stream = *m_stream.Get();
        const uint64_t position = Seek(stream, 0, STREAM_SEEK_CUR);
        const uint64_t end = Seek(stream, 0, STREAM_SEEK_END);
        Seek(stream, static_cast<int64_t>(position), STREAM_SEEK_SET);
        return end > position ? end - position : 0;
    });
}

uint32_t CStreamWrapper::ReadDWORD() {
    CheckStream();
    return OnStream([&] {
        uint32_t value = 0;
        Read(*m_stream.Get(), &value, sizeof value);
        return value;
    });
}

void CStreamWrapper::WriteDWORD(uint32_t value) {
    CheckStream();
    OnStream([&] { Write(*m_stream.Get(), &value, sizeof value); });
}

std::u16string CStreamWrapper::ReadString() {
    CheckStream();
    try {
        return CStringUtilities::ReadFromStream(m_stream.Get());
    } catch (const std::runtime_error& error) {
        throw CBaseException(ErrorCode::Stream, FromUtf8(error.what()));
    }
}

void CStreamWrapper::WriteBlock(std::span<const uint8_t> bytes) {
    CheckStream();
    OnStream([&] { Write(*m_stream.Get(), bytes.data(), static_cast<ULONG>(bytes.size())); });
}

void CStreamWrapper::WriteString(std::u16string_view text) {
    CheckStream();
    CStringUtilities::WriteToStream(text, m_stream.Get());
}

Variant CStreamWrapper::ReadVariant() {
    return OnStream([&] {
        if (!m_stream)
            throw _com_error(E_INVALIDARG);
        IStream& stream = *m_stream.Get();
        VARIANT value;
        Read(stream, &value.vt, sizeof value.vt);
        if (const ULONG size = StoredSize(value.vt)) {
            Read(stream, &value.ullVal, size);
            return Variant::Attach(value);
        }
        if (IsObject(value.vt)) {
            uint8_t classId[ClassIdSize];
            Read(stream, classId, ClassIdSize);
            value.punkVal = nullptr;
            return Variant::Attach(value);
        }
        return ReadText(stream).As(value.vt);
    });
}

void CStreamWrapper::WriteVariant(const Variant& value) {
    OnStream([&] {
        if (!m_stream)
            throw _com_error(E_INVALIDARG);
        IStream& stream = *m_stream.Get();
        const VARIANT& raw = value.Get();
        if (IsObject(raw.vt) && raw.punkVal)
            throw _com_error(E_NOINTERFACE);
        const ULONG size = StoredSize(raw.vt);
        const Variant text = size || IsObject(raw.vt) ? Variant() : value.As(VT_BSTR);

        Write(stream, &raw.vt, sizeof raw.vt);
        if (size)
            Write(stream, &raw.ullVal, size);
        else if (IsObject(raw.vt))
            Write(stream, &GUID_NULL, ClassIdSize);
        else
            WriteText(stream, text);
    });
}

void CStreamWrapper::FindInitialReadPosition() {
    CheckStream();
    OnStream([&] {
        IStream& stream = *m_stream.Get();
        m_savedPosition = Seek(stream, 0, STREAM_SEEK_CUR);
        if (m_savedPosition == 0)
            return;
        const auto warn = [](std::u16string_view message) {
            GetLogger().Log(LOG_LEVEL_WARNING, u"", FormatSourceLocation(), message, u"");
        };
        warn(u"Stream pointer is not 0!");
        if (m_savedPosition == Seek(stream, 0, STREAM_SEEK_END)) {
            warn(u"Stream pointer was at the end of the stream. Set pointer to 0!");
            m_savedPosition = 0;
        }
        Seek(stream, static_cast<int64_t>(m_savedPosition), STREAM_SEEK_SET);
    });
}

ComPtr<IStream> CStreamWrapper::CreateMemoryStream() {
    ComPtr<IStream> stream;
    if (FAILED(CreateStreamOnHGlobal(stream.Out())))
        throw CBaseException(ErrorCode::CreateComObject, u"IStream");
    return stream;
}

uint64_t GetStreamSize(const ComPtr<IStream>& stream) {
    uint64_t size = 0;
    CheckError(stream->Seek(0, STREAM_SEEK_END, &size));
    return size;
}
