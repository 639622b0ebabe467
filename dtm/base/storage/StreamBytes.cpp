#include "dtm/base/storage/StreamBytes.h"

#include <cstdint>

HRESULT ReadBytes(IStream& stream, void* data, ULONG count) {
    for (auto* to = static_cast<uint8_t*>(data); count > 0;) {
        ULONG read = 0;
        if (const HRESULT result = stream.Read(to, count, &read); FAILED(result))
            return result;
        if (read == 0 || read > count)
            return STG_E_READFAULT;
        to += read;
        count -= read;
    }
    return S_OK;
}

HRESULT WriteBytes(IStream& stream, const void* data, ULONG count) {
    ULONG written = 0;
    const HRESULT result = stream.Write(data, count, &written);
    return SUCCEEDED(result) && written != count ? STG_E_WRITEFAULT : result;
}
