#include "dtm/satellites/ChannelDictionary.h"

#include "platform/com/ForeignObject.h"

#include <algorithm>
#include <utility>

HRESULT CChannelDictionary::Add(BSTR channelId, IFdtChannel* channel) {
    if (!channel)
        return E_POINTER;
    if (std::ranges::count(m_entries, TextOf(channelId), &Entry::id) > 0)
        return E_INVALIDARG;
    return ResultOf([&] {
        m_entries.push_back({std::u16string(TextOf(channelId)), channel});
        return S_OK;
    });
}

HRESULT CChannelDictionary::get_Count(int32_t* count) {
    if (!count)
        return E_POINTER;
    *count = static_cast<int32_t>(m_entries.size());
    return S_OK;
}

HRESULT CChannelDictionary::get_Item(VARIANT index, IFdtChannel** channel) {
    if (!channel)
        return E_POINTER;
    *channel = nullptr;
    return ResultOf([&] {
        const int32_t position = Variant(index).As(VT_I4).Get().lVal;
        if (position < 1 || std::cmp_greater(position, m_entries.size()))
            return E_INVALIDARG;
        *channel = ComPtr(m_entries[position - 1].channel).Detach();
        return S_OK;
    });
}
