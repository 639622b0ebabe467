#include "dtm/base/storage/Repository.h"

#include "dtm/base/storage/StreamWrapper.h"

void CRepository::SetItem(std::u16string_view name, const Variant& value) {
    // One value that the stream cannot hold would keep everything from being saved.
    CStreamWrapper(CStreamWrapper::CreateMemoryStream()).WriteVariant(value);
    const CAutoLock lock(m_lock);
    m_items.insert_or_assign(std::u16string(name), value);
    m_dirty = true;
}

Variant CRepository::GetItem(std::u16string_view name) const {
    const CAutoLock lock(m_lock);
    const auto item = m_items.find(name);
    if (item == m_items.end())
        throw ItemNotSet("CRepository: Item not found");
    return item->second;
}

void CRepository::RemoveAll() {
    const CAutoLock lock(m_lock);
    m_items.clear();
    m_dirty = true;
}

void CRepository::Save(CStreamWrapper& stream) const {
    CAutoLock lock(m_lock);
    const auto items = m_items; // the stream may be the frame's, which is not called under a lock
    lock.Unlock();

    stream.WriteDWORD(static_cast<uint32_t>(items.size()));
    for (const auto& [name, value] : items) {
        stream.WriteString(name);
        stream.WriteVariant(value);
    }
}

void CRepository::Load(CStreamWrapper& stream) {
    for (uint32_t left = stream.ReadDWORD(); left > 0; --left) {
        const std::u16string name = stream.ReadString();
        SetItem(name, stream.ReadVariant());
    }
    m_dirty = false;
}
