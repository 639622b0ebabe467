// The store behind IRepository.
#pragma once

#include "dtm/base/storage/IRepository.h"
#include "platform/threads/CriticalSection.h"

#include <atomic>
#include <functional>
#include <map>
#include <string>

/// Safe on any thread. In the stream: the count of items, then name and value of each, in the
/// order of the names. A new one is dirty.
class CRepository final : public IRepository {
public:
    void SetItem(std::u16string_view name, const Variant& value) override;
    Variant GetItem(std::u16string_view name) const override;
    void Save(CStreamWrapper& stream) const override;
    void Load(CStreamWrapper& stream) override;
    bool IsDirty() const override { return m_dirty; }
    void ClearDirty() override { m_dirty = false; }
    void RemoveAll();

    /// Makes several calls one step for other threads, a save among them. Call nobody else while holding it.
    [[nodiscard]] CAutoLock Lock() const { return CAutoLock(m_lock); }

private:
    mutable CriticalSection m_lock; // guards the items
    std::map<std::u16string, Variant, std::less<>> m_items;
    std::atomic<bool> m_dirty = true;
};
