// A copy-on-write view of a static list.
#pragma once

#include <memory>
#include <span>
#include <utility>
#include <vector>

/// Many parameters can refer to one static list at no cost. The first Add makes a private copy.
template <class Entry>
class CEntryList {
public:
    /// The entries are not copied, so they must have static lifetime.
    void Use(std::span<const Entry> entries) {
        m_own.reset();
        m_entries = entries;
    }

    void Add(Entry entry) {
        if (!m_own)
            m_own = std::make_unique<std::vector<Entry>>(m_entries.begin(), m_entries.end());
        m_own->push_back(std::move(entry));
        m_entries = *m_own;
    }

    void Clear() { Use({}); }

    std::span<const Entry> Entries() const { return m_entries; }

private:
    std::span<const Entry> m_entries;
    std::unique_ptr<std::vector<Entry>> m_own;
};
