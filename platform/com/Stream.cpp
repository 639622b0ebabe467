#include "platform/com/Stream.h"

#include "platform/com/Object.h"

#include <algorithm>
#include <limits>
#include <new>
#include <vector>

namespace {
constexpr uint64_t LargestStream = std::numeric_limits<ULONG>::max();

class MemoryStream final : public ComObject<IStream> {
public:
    HRESULT Read(void* data, ULONG count, ULONG* read) override {
        const uint64_t left = m_bytes.size() - std::min<uint64_t>(m_position, m_bytes.size());
        const auto length = static_cast<ULONG>(std::min<uint64_t>(count, left));
        if (length)
            std::copy_n(m_bytes.data() + m_position, length, static_cast<uint8_t*>(data));
        m_position += length;
        if (read)
            *read = length;
        return S_OK;
    }

    HRESULT Write(const void* data, ULONG count, ULONG* written) override {
        if (written)
            *written = 0;
        if (count == 0)
            return S_OK;
        const uint64_t end = m_position + count;
        if (end > LargestStream)
            return E_OUTOFMEMORY;
        try {
            m_bytes.resize(std::max<size_t>(m_bytes.size(), end));
        } catch (const std::bad_alloc&) {
            return E_OUTOFMEMORY;
        }
        std::copy_n(static_cast<const uint8_t*>(data), count, m_bytes.data() + m_position);
        m_position = end;
        if (written)
            *written = count;
        return S_OK;
    }

    HRESULT Seek(int64_t move, DWORD origin, uint64_t* position) override {
        int64_t target = move;
        if (origin == STREAM_SEEK_CUR || origin == STREAM_SEEK_END) {
            const uint64_t from = origin == STREAM_SEEK_CUR ? m_position : m_bytes.size();
            if (__builtin_add_overflow(static_cast<int64_t>(from), move, &target))
                return E_INVALIDARG;
        } else if (origin != STREAM_SEEK_SET) {
            return E_INVALIDARG;
        }
        if (target < 0)
            return E_INVALIDARG;
        m_position = static_cast<uint64_t>(target);
        if (position)
            *position = m_position;
        return S_OK;
    }

private:
    std::vector<uint8_t> m_bytes;
    uint64_t m_position = 0;
};
} // namespace

HRESULT CreateStreamOnHGlobal(IStream** stream) {
    if (!stream)
        return E_POINTER;
    *stream = MakeObject<MemoryStream>().Detach();
    return S_OK;
}
